// A connection to a socket.io server, for named events in both directions. The WebSocket has a thread of its own;
// callbacks run in the App's frames. A lost connection is not opened again.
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
  using Headers = std::vector<std::pair<std::string, std::string>>;  // of the opening request
  explicit SocketClient(std::string address, Headers headers = {});  // "http://host:port"
  SocketClient(const SocketClient&) = delete;
  ~SocketClient();

  void RegisterEvent(std::string name, std::function<void(const SocketEvent&)> callback);
  void Connect();
  void Close();  // without a call of OnDisconnected
  void Send(const SocketEvent& event);
  bool IsConnected() const { return _isConnected; }
  const std::string& SocketId() const { return _id; }  // given by the server

  std::function<void()> OnConnected, OnDisconnected;  // OnDisconnected also after a failed attempt
  std::function<void(const std::string& event)> OnError;

 private:
  struct Ear {  // null when the client is closed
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

// Replaces the network when it has a function, for a server in the client's own process. The function takes the
// client's end of the connection and returns the server's.
struct InProcessSockets {
  std::function<SocketLine(const HttpRequest&, SocketLine)> Open;
};
