// Where players meet. A player who is signed in may stay connected, look for an opponent, and enter the room of the
// match. It speaks to each of them as socket.io does, whoever carries the frames.
#pragma once
#include <set>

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
  void Hear(GuestPtr guest, const SocketFrame& frame);
  void Leave(GuestPtr guest);

  std::set<GuestPtr> _guests;
  float _toPing = 0;
};
