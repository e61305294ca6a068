// A connection to a socket.io server: named events in both directions, over a WebSocket on a thread of its own. What is
// heard arrives with the frames. It connects once and never again by itself.
//
//   _socket.RegisterEvent("matched", [this](const SocketEvent& event) { … });
//   _socket.Connect();
#pragma once
#include <map>
#include <memory>

#include "engine/net/http.h"
#include "engine/net/socket_packet.h"

class SocketClient {
 public:
  using Headers = std::vector<std::pair<std::string, std::string>>;  // of the first request
  explicit SocketClient(std::string address, Headers headers = {});  // "http://host:port"
  SocketClient(const SocketClient&) = delete;
  ~SocketClient();

  void RegisterEvent(std::string name, std::function<void(const SocketEvent&)> callback);
  void Connect();
  void Close();  // tells nobody
  void Send(const SocketEvent& event);
  bool IsConnected() const { return _isConnected; }
  const std::string& SocketId() const { return _id; }  // as the server gave it

  std::function<void()> OnConnected, OnDisconnected;  // also when no connection could be made
  std::function<void(const std::string& event)> OnError;

 private:
  struct Ear {  // of this client while it lives
    SocketClient* Of;
  };
  void Hear(const SocketFrame& frame);
  void Lose();
  void Say(std::string text);

  std::string _address, _id;
  Headers _headers;
  std::map<std::string, std::function<void(const SocketEvent&)>> _callbacks;
  std::shared_ptr<Ear> _ear;
  SocketLine _line;
  SocketReader _reader;
  bool _isConnected = false;
};

// Takes connections in place of the network when it has a function: a server in the client's own process. It gets the
// client's end of the line and gives its own.
struct InProcessSockets {
  std::function<SocketLine(const HttpRequest&, SocketLine)> Open;
};
