// The room in which two players meet, choose their fighters, fight, and tell who won. The screens before the fight
// bring it to the state `Loading`, the fight itself to the later ones.
//
// Both machines take the fighters of *both* sides from the participants that the room sends, never from their own
// records, because they must run the same fight.
#pragma once
#include <string>
#include <vector>

#include "engine/base/signal.h"

enum class RTState { NotConnected, Connected, Joined, Selected, Loading, BattleStarted, BattleEnded };

class Room {
 public:
  // Why the match ended early: the opponent has left, this connection broke, the two games have different versions, or
  // the network lets no datagrams through.
  enum class Loss { None, Opponent, Line, Version, Network };

  virtual ~Room() = default;

  std::string RoomId, SocketId;              // of 20 letters; all datagrams begin with it
  std::string PlayerUserCd, OpponentUserCd;  // known from `Joined` on
  int PlayerId = 0;                          // 0 or 1, the same on both machines
  std::string Host;                          // of the relay, from `Loading` on
  int UdpPort = 0;
  std::string Rehearsal;  // what a test fight comes to here; it must be the same on both machines

  Value<RTState> State{RTState::NotConnected};
  Value<Loss> Lost{Loss::None};
  Signal<std::string> ActionEnd;  // the bytes of the other player's `Action`

  virtual void Ready() = 0;  // when both players are, the state becomes `BattleStarted`
  virtual void Action(std::string ping) = 0;
  virtual void End(const std::vector<std::string>& winners) = 0;  // by round a player's code, or "" for a draw
  virtual void Close() = 0;                                       // does nothing when it is closed already
};
