// The messages of a socket.io connection (revision 4): named events with arguments, sent as WebSocket frames.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

struct SocketFrame {
  std::string Data;
  bool IsBinary = false;
};

// One end of a connection: Send passes a frame to it, Close tells it that the connection has ended.
struct SocketLine {
  std::function<void(SocketFrame)> Send;
  std::function<void()> Close;
};

struct SocketEvent {
  std::string Name;
  std::vector<std::string> Arguments = {};  // as JSON, with a placeholder for the bytes
  std::optional<std::string> Bytes = {};    // the first binary argument

  // An argument as text, also when it was sent as an integer. Nothing for other types and missing arguments.
  std::optional<std::string> Text(std::size_t argument) const;
};
// An event with one binary argument and an optional text after it.
SocketEvent WithBytes(std::string name, std::string bytes, std::optional<std::string> text = {});

std::vector<SocketFrame> Write(const SocketEvent& event);

struct SocketMessage {
  enum Kind { None, Open, Joined, Ping, Pong, Event, Closed } Is = None;
  std::string Id = {};  // the connection's id, in Open and Joined
  SocketEvent Payload = {};
};
// Joins an event with the binary frames that follow it. Damaged and unknown frames give None.
class SocketReader {
 public:
  SocketMessage Read(const SocketFrame& frame);

 private:
  SocketEvent _half;
  int _missing = 0;  // binary frames still to come for _half
};
