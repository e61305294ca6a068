// The rooms in which matches take place: they tell each player of the other, pass on what the two have to say, and keep
// what both tell of the end. When they do not agree, or one of them is silent, the fight itself decides. Nobody enters
// who was not matched into the room.
#pragma once
#include <map>
#include <optional>

#include "game/pvp/pvp_participants.h"
#include "server/game_server.h"
#include "server/online/guest.h"
#include "server/online/matches.h"
#include "server/online/relay.h"

class Rooms {
 public:
  Rooms(GameServer& server, Relay& relay);

  std::string Prepare(Match match);  // its id
  std::string Address() const;       // "host:port", where all rooms are

  void Hear(const GuestPtr& guest, const SocketEvent& event);
  void Leave(const GuestPtr& guest);
  void Pass(float seconds);

  int UdpPort = 0;  // of the relay

 private:
  struct Seat {
    GuestPtr Who;            // null: has left
    std::string Id, UserCd;  // of the connection, and whose it is
    PvpParticipants Side;
    std::vector<std::string> Chosen = {};
    bool IsReady = false;
    std::string Rehearsal = {};                            // what the fight comes to on this player's machine
    std::optional<std::vector<std::string>> Winners = {};  // as told by this player
    int Datagrams = 0;
    float Silence = 0;  // seconds without one
  };
  enum Phase { Joining, Choosing, Loading, Fighting, Leaving };
  struct Room {
    ::Match Match;
    std::vector<Seat> Seats;
    Phase Is = Joining;
    float Left = 0;          // seconds until the phase ends by itself; 0: never
    std::string Sides = {};  // as both players were told of them
    std::size_t Steps = 0;   // that both have given commands for
    bool IsExhibition() const { return Match.League == MiscEnums::LeagueType::None && Match.BattleShipId == 0; }
  };
  using Entry = std::map<std::string, Room>::iterator;

  Entry RoomOf(const GuestPtr& guest);
  void Join(const GuestPtr& guest, const SocketEvent& event);
  void Select(Entry room, Seat& seat, const SocketEvent& event);
  void Ready(Entry room, Seat& seat, const SocketEvent& event);
  bool Enroll(const std::pair<const std::string, Room>& room);
  void End(Entry room, Seat& seat, const SocketEvent& event);
  void Watch(Room& room, float seconds);
  std::optional<std::vector<std::string>> Fought(const Room& room);
  const Seat* WhoLeft(const Room& room);
  void Decide(Entry room);
  void Settle(Entry room, std::vector<std::string> winners);
  void Count(const std::string& room);
  void GiveUp(Entry room);
  static void TellAll(const Room& room, const SocketEvent& event);

  GameServer& _server;
  Relay& _relay;
  std::map<std::string, Room> _rooms;  // by id
  // Matches that are over, and the seconds until all their players must have asked.
  std::vector<std::pair<std::string, float>> _toCount;
};
