// The packets of a socket.io connection (revision 4): named events with arguments, as frames of a WebSocket.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

struct SocketFrame {
  std::string Data;
  bool IsBinary = false;
};

// One end of a connection: a function that takes its frames, and one that closes it.
struct SocketLine {
  std::function<void(SocketFrame)> Send;
  std::function<void()> Close;
};

struct SocketEvent {
  std::string Name;
  std::vector<std::string> Arguments = {};  // as JSON, with a placeholder for the bytes
  std::optional<std::string> Bytes = {};    // the first binary argument

  // An argument that is a text or a number, as text. Nothing for other kinds.
  std::optional<std::string> Text(std::size_t argument) const;
};
// Makes an event with one binary argument and optionally a text after it.
SocketEvent WithBytes(std::string name, std::string bytes, std::optional<std::string> text = {});

std::vector<SocketFrame> Write(const SocketEvent& event);

struct SocketMessage {
  enum Kind { None, Open, Joined, Ping, Pong, Event, Closed } Is = None;
  std::string Id = {};  // of the connection, with Open and Joined
  SocketEvent Payload = {};
};
// Joins events with the binary frames that follow them. Malformed and unknown frames give None.
class SocketReader {
 public:
  SocketMessage Read(const SocketFrame& frame);

 private:
  SocketEvent _half;
  int _missing = 0;  // binary frames that still belong to _half
};
