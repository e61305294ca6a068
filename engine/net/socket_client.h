// A connection to a socket.io server: named events in both directions, over a WebSocket on a worker thread. Callbacks
// run in the App's frames. It never reconnects by itself.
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
  using Headers = std::vector<std::pair<std::string, std::string>>;  // sent with the first request
  explicit SocketClient(std::string address, Headers headers = {});  // "http://host:port"
  SocketClient(const SocketClient&) = delete;
  ~SocketClient();

  void RegisterEvent(std::string name, std::function<void(const SocketEvent&)> callback);
  void Connect();
  void Close();  // does not call OnDisconnected
  void Send(const SocketEvent& event);
  bool IsConnected() const { return _isConnected; }
  const std::string& SocketId() const { return _id; }  // given by the server

  std::function<void()> OnConnected, OnDisconnected;  // OnDisconnected: also when connecting failed
  std::function<void(const std::string& event)> OnError;

 private:
  struct Link {  // outlives the client in posted callbacks; Client is null once the connection is closed
    SocketClient* Client;
  };
  void Hear(const SocketFrame& frame);
  void Lose();
  void Say(std::string text);

  std::string _address, _id;
  Headers _headers;
  std::map<std::string, std::function<void(const SocketEvent&)>> _callbacks;
  std::shared_ptr<Link> _link;
  SocketLine _line;
  SocketReader _reader;
  bool _isConnected = false;
};

// When set, opens connections instead of the network: to a server in the client's own process. It gets the client's end
// of the connection and returns the server's.
struct InProcessSockets {
  std::function<SocketLine(const HttpRequest&, SocketLine)> Open;
};
