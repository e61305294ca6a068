// Passes the datagrams of each match from one player to the other, and keeps the commands in them. Datagrams of other
// senders are ignored.
//
// The id of the room connection proves who sent a datagram, so it is removed before the datagram is passed on.
#pragma once
#include <array>
#include <cstdint>
#include <map>
#include <mutex>
#include <string>
#include <string_view>
#include <vector>

#include "game/pvp/online/input_data.h"
#include "server/online/link_faults.h"

class Relay {
 public:
  using Address = std::uint64_t;  // 0: unknown
  struct OutgoingDatagram {
    Address To;
    std::string Data;
    int After;  // milliseconds
  };

  void Open(const std::string& room, const std::array<std::string, 2>& socketIds);
  void Close(const std::string& room);
  // Returns the datagrams to send in response. Each hello is answered: with "load complete" once both players have sent
  // one, else with "waiting", which shows the player that datagrams get through. During the fight the relay also
  // answers for a player who is silent, with that player's last commands, so that the other one notices only a broken
  // line.
  std::vector<OutgoingDatagram> Take(Address from, std::string_view data);

  // What has arrived from a player: the commands from the first step up to the first gap, and the number of datagrams.
  struct Received {
    std::vector<CmdType> Commands;
    int Datagrams = 0;
  };
  Received ReceivedFrom(const std::string& socketId);
  // Takes commands that came over the room's connection, and corrects them as those of datagrams.
  void Hear(const std::string& socketId, std::vector<GestureData>& commands);

  LinkFaults Line;  // for all matches; set it before the first one

 private:
  struct Player {
    std::string Room, Other;  // the other player's id
    Address Place = 0;
    ::Relay::Received Received = {};
    std::map<std::int32_t, CmdType> Early = {};  // after a gap
    int Unanswered = 0;                          // datagrams since the other player's last one
  };
  void Learn(Player& player, std::vector<GestureData>& commands);
  static void Repeat(const Player& player, std::vector<GestureData>& commands);
  std::mutex _lock;
  std::map<std::string, Player, std::less<>> _players;  // by id
  std::mt19937 _random{1};
};
