// The rooms in which two players fight a match. A room introduces them to each other, passes on their messages, and
// decides how the match ended: as both tell it, else as the fight itself shows it. Only players who were matched into a
// room can join it.
#pragma once
#include <atomic>
#include <map>
#include <optional>

#include "game/pvp/pvp_participants.h"
#include "server/game_server.h"
#include "server/online/guest.h"
#include "server/online/matches.h"
#include "server/online/relay.h"
#include "server/online/world_changes.h"

class Rooms {
 public:
  Rooms(GameServer& server, Relay& relay);

  std::string Prepare(Match match);  // returns the room's id
  std::string Address() const;       // "host:port", the same for all rooms
  bool Has(const GuestPtr& guest) { return RoomOf(guest) != _rooms.end(); }

  void Hear(const GuestPtr& guest, const SocketEvent& event);
  void Leave(const GuestPtr& guest);
  void Pass(float seconds);  // the real time since the last call

  int UdpPort = 0;                     // of the relay
  std::atomic<float> Patience = 1.5f;  // seconds without a datagram after which a player without a connection has left

 private:
  using Winners = std::vector<std::string>;  // as in Match
  struct Seat {
    GuestPtr Who;            // null: disconnected
    std::string Id, UserCd;  // of the connection and of the player
    PvpParticipants Side;
    std::vector<std::string> Chosen = {};
    bool IsReady = false;
    std::string Rehearsal = {};        // what a test fight comes to on this player's machine
    std::optional<Winners> Told = {};  // by this player
    int Datagrams = 0;
    float Silence = 0;  // seconds since the last datagram
  };
  enum Phase { Joining, Choosing, Loading, Fighting, Ended };
  struct Room {
    ::Match Match;
    std::vector<Seat> Seats;
    Phase Is = Joining;
    float Left = 0;          // seconds until the phase times out; 0: never
    std::string Sides = {};  // as both players were told of them
    std::size_t Steps = 0;   // for which both have sent commands
    float Outage = 0;        // seconds in which leaving counts against neither player
  };
  using Entry = std::map<std::string, Room>::iterator;

  Entry RoomOf(const GuestPtr& guest);
  void Join(const GuestPtr& guest, const SocketEvent& event);
  void Select(Entry room, Seat& seat, const SocketEvent& event);
  void Ready(Entry room, Seat& seat, const SocketEvent& event);
  void Enroll(const std::string& id, const Match& match);
  void End(Entry room, Seat& seat, const SocketEvent& event);
  void Watch(Room& room, float seconds);
  std::optional<Winners> Fought(const Room& room);
  bool HasLeft(const Seat& seat) const;
  static const Seat* FirstSilent(const Room& room);
  const Seat* WhoLeft(const Room& room);
  void Decide(Entry room);
  void Settle(Entry room, Winners winners);
  void Record(const std::string& id, Winners winners);
  void Count(const std::string& id);
  void GiveUp(Entry room);
  void EraseIfEmpty(Entry room);
  static void TellAll(const Room& room, const SocketEvent& event);

  GameServer& _server;
  Relay& _relay;
  WorldChanges _changes{_server.World};
  std::map<std::string, Room> _rooms;  // by id
  // Matches that have ended, and the seconds after which they count for players who have not asked for the result.
  std::vector<std::pair<std::string, float>> _toCount;
};
