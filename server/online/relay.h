// Passes the datagrams of each match from one player to the other. Whoever is in no match is not heard.
//
// Players are known by the ids of their room connections, which nobody else learns: what is passed on lacks them.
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
  using Address = std::uint64_t;  // 0: nowhere yet
  struct OutgoingDatagram {
    Address To;
    std::string Data;
    int After;  // milliseconds
  };

  void Open(const std::string& room, const std::array<std::string, 2>& socketIds);
  void Close(const std::string& room);
  // What is to be sent when this datagram has come. A hello is answered once both players have said theirs.
  std::vector<OutgoingDatagram> Take(Address from, std::string_view data);

  // What a player's machine has told so far: its commands, from the first step on without a gap, and how many
  // datagrams.
  struct Received {
    std::vector<CmdType> Commands;
    int Datagrams = 0;
  };
  Received ReceivedFrom(const std::string& socketId);
  // The same commands, as they come over the room's connection. They are to be passed on as this leaves them.
  void Hear(const std::string& socketId, std::vector<GestureData>& commands);

  LinkFaults Line;  // for all matches; to be set before the first one

 private:
  struct Player {
    std::string Room, Other;  // the id of the other
    Address Place = 0;
    ::Relay::Received Received = {};
    std::map<std::int32_t, CmdType> Early = {};  // beyond a gap
    void Learn(std::vector<GestureData>& commands);
  };
  std::mutex _lock;
  std::map<std::string, Player, std::less<>> _players;  // by id
  std::mt19937 _random{1};
};
