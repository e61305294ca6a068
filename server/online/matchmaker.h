// Brings two players together who want to fight in the same league or battleship. Who is alone for too long gets a
// ticket for a fight against a resident.
#pragma once
#include <vector>

#include "server/online/guest.h"
#include "server/online/rooms.h"

class Matchmaker {
 public:
  Matchmaker(GameServer& server, Rooms& rooms) : _server(server), _rooms(rooms) {}

  void Hear(const GuestPtr& guest, const SocketEvent& event);
  void Leave(const GuestPtr& guest);
  void Pass(float seconds);

  float Patience = 5;  // seconds

 private:
  struct Waiting {
    GuestPtr Who;
    MiscEnums::LeagueType League;
    int BattleShipId;
    float Left;
  };
  GameServer& _server;
  Rooms& _rooms;
  std::vector<Waiting> _waiting;
};
