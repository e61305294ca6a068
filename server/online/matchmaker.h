// Brings two players together who look for a match in the same league or battleship event. A player who waits too long
// gets a ticket for a match against a resident.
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
  bool Has(const GuestPtr& guest) const;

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
