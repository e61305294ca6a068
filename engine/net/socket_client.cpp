#include "engine/net/socket_client.h"

#include "engine/base/log.h"
#include "engine/net/web_socket.h"
#include "engine/scene/app.h"

namespace {
constexpr const char* ErrorEvents[] = {"invalidParameter", "canNotExecuteCommand", "notFoundData", "failedApiRequest"};

// Calls a copy, because the callback may destroy the client.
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
  _ear = std::make_shared<Ear>(this);
  const auto post = [app = &App::Current(), ear = _ear](auto tell) {
    app->Post([ear, tell = std::move(tell)] {
      if (ear->Of) tell(*ear->Of);
    });
  };
  SocketLine back{.Send = [post](SocketFrame frame) { post([frame](SocketClient& self) { self.Hear(frame); }); },
                  .Close = [post] { post([](SocketClient& self) { self.Lose(); }); }};
  const HttpRequest request{.Url = _address + "/socket.io/?EIO=4&transport=websocket", .Headers = _headers};
  const auto& door = App::Get<InProcessSockets>().Open;
  _line = door ? door(request, std::move(back)) : OpenWebSocket(request, std::move(back));
}

void SocketClient::Close() {
  if (!_ear) return;
  _ear->Of = nullptr;
  _ear = nullptr;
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
  if (callback != _callbacks.end())
    std::function(callback->second)(message.Payload);  // a copy: it may destroy this client
}
