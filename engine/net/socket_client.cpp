#include "engine/net/socket_client.h"

#include "engine/base/log.h"
#include "engine/net/web_socket.h"
#include "engine/scene/app.h"

namespace {
constexpr const char* ErrorEvents[] = {"invalidParameter", "canNotExecuteCommand", "notFoundData", "failedApiRequest"};

// Takes a copy of the callback: the call may delete the client, and the original with it.
template <class... Args>
void Tell(std::function<void(Args...)> whom, const std::type_identity_t<std::decay_t<Args>>&... what) {
  if (whom) whom(what...);
}

}  // namespace

SocketClient::SocketClient(std::string address, Headers headers)
    : _address(std::move(address)), _headers(std::move(headers)) {
  for (const char* name : ErrorEvents) {
    RegisterEvent(name, [this](const SocketEvent& event) { Tell(OnError, event.Name); });
  }
}

SocketClient::~SocketClient() { Close(); }

void SocketClient::RegisterEvent(std::string name, std::function<void(const SocketEvent&)> callback) {
  _callbacks[std::move(name)] = std::move(callback);
}

void SocketClient::Connect() {
  Close();
  Log::Info("Connecting to {0}", _address);
  _reader = {};
  _link = std::make_shared<Link>(this);
  const auto post = [app = &App::Current(), link = _link](auto tell) {
    app->Post([link, tell = std::move(tell)] {
      if (link->Client) tell(*link->Client);
    });
  };
  SocketLine back{.Send = [post](SocketFrame frame) { post([frame](SocketClient& self) { self.Hear(frame); }); },
                  .Close = [post] { post([](SocketClient& self) { self.Lose(); }); }};
  const HttpRequest request{.Url = _address + "/socket.io/?EIO=4&transport=websocket", .Headers = _headers};
  const auto& open = App::Get<InProcessSockets>().Open;
  _line = open ? open(request, std::move(back)) : OpenWebSocket(request, std::move(back));
}

void SocketClient::Close() {
  if (!_link) return;
  _link->Client = nullptr;
  _link = nullptr;
  _isConnected = false;
  if (_line.Close) std::exchange(_line, {}).Close();
}

void SocketClient::Lose() {
  Log::Info("Socket is Disconnected from: {0}", _address);
  Close();
  Tell(OnDisconnected);
}

void SocketClient::Say(std::string text) {
  if (_line.Send) _line.Send({std::move(text)});
}

void SocketClient::Send(const SocketEvent& event) {
  if (!_isConnected) return;
  for (SocketFrame& frame : Write(event)) _line.Send(std::move(frame));
}

void SocketClient::Hear(const SocketFrame& frame) {
  using enum SocketMessage::Kind;
  const SocketMessage message = _reader.Read(frame);
  if (message.Is == Open) Say("40");
  if (message.Is == Ping) Say("3");
  if (message.Is == Closed) return Lose();
  if (message.Is == Joined && !_isConnected) {
    _isConnected = true;
    _id = message.Id;
    Log::Info("Socket is Connected to: {0}", _address);
    Tell(OnConnected);
  }
  if (message.Is != Event || !_isConnected) return;
  const auto callback = _callbacks.find(message.Payload.Name);
  // Calls a copy, as the callback may delete this client.
  if (callback != _callbacks.end()) std::function(callback->second)(message.Payload);
}
