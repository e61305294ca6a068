// The room in which two players meet: from both being there, over the choice of their fighters and the fight, until
// both have told who won. The screens before the fight lead it up to `Loading`, the fight itself does the rest.
//
// The machines of both players take the fighters of *both* sides from what the room tells of its participants, never
// from their own records: the fight must be the same on both.
#pragma once
#include <string>
#include <vector>

#include "engine/base/signal.h"

enum class RTState { NotConnected, Connected, Joined, Selected, Loading, BattleStarted, BattleEnded };

class Room {
 public:
  // What has parted the players before the battle's end: the other has gone, or our own connection, or one of the two
  // games is older and would show another fight.
  enum class Loss { None, Opponent, Line, Version };

  virtual ~Room() = default;

  std::string RoomId, SocketId;              // of 20 letters; it heads all datagrams
  std::string PlayerUserCd, OpponentUserCd;  // known from `Joined` on
  int PlayerId = 0;                          // 0 or 1, as the room counts: the same number on both machines
  std::string Host;                          // of the relay, from `Loading` on
  int UdpPort = 0;
  std::string Rehearsal;  // what the fight comes to here; both must agree before it begins

  Value<RTState> State{RTState::NotConnected};
  Value<Loss> Lost{Loss::None};
  Signal<std::string> ActionEnd;  // the other's `Action`, byte for byte

  virtual void Ready() = 0;  // when both are, the state becomes `BattleStarted`
  virtual void Action(std::string ping) = 0;
  virtual void End(const std::vector<std::string>& winners) = 0;  // by round: a player's code, or "" for nobody
  virtual void Close() = 0;                                       // harmless when it is closed
};
