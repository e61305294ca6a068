// What travels over a socket.io connection (revision 4): named events with arguments, as frames of a WebSocket.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

struct SocketFrame {
  std::string Data;
  bool IsBinary = false;
};

// One end of a connection, whoever carries it: takes frames, and the word that it is over.
struct SocketLine {
  std::function<void(SocketFrame)> Send;
  std::function<void()> Close;
};

struct SocketEvent {
  std::string Name;
  std::vector<std::string> Arguments = {};  // as JSON; a placeholder stands for the bytes
  std::optional<std::string> Bytes = {};    // the first binary argument

  // An argument as plain text, also when it came as a number; nothing when there is none of that kind.
  std::optional<std::string> Text(std::size_t argument) const;
};
// An event with one binary argument, and perhaps a text after it.
SocketEvent WithBytes(std::string name, std::string bytes, std::optional<std::string> text = {});

std::vector<SocketFrame> Write(const SocketEvent& event);

struct SocketMessage {
  enum Kind { None, Open, Joined, Ping, Pong, Event, Closed } Is = None;
  std::string Id = {};  // of the connection, with Open and Joined
  SocketEvent Payload = {};
};
// Puts an event together with the bytes that come after it. What is damaged or foreign tells nothing.
class SocketReader {
 public:
  SocketMessage Read(const SocketFrame& frame);

 private:
  SocketEvent _half;
  int _missing = 0;  // frames with bytes
};
