// Accepts the players' socket.io connections, over which they look for an opponent and talk to the room of their match.
#pragma once
#include "server/http_server.h"
#include "server/online/matchmaker.h"

class OnlineServer : public SocketHost {
  GameServer& _server;

 public:
  explicit OnlineServer(GameServer& server) : _server(server) {}

  SocketLine Open(const ServerRequest& request, SocketLine to) override;
  void Pass(float seconds) override;

  ::Relay Relay;
  ::Rooms Rooms{_server, Relay};
  ::Matchmaker Matchmaker{_server, Rooms};

 private:
  bool Carry(const std::function<void()>& act);
  bool HasRoomFor(const std::string& player);
  void Hear(GuestPtr guest, const SocketFrame& frame);
  void Leave(GuestPtr guest);

  std::vector<GuestPtr> _guests;  // the newest last
  float _toPing = 0;
};
