// Pairs the commands of two players step by step, so that both machines run the same battle. It has no connection and
// no clock: its owner passes the messages on, and runs these lines every 1/30 s at any frame rate.
//
//   lockstep.Hear(datagram);                                // for each that has arrived
//   if (lockstep.HasRoom()) lockstep.Give(touch, plays);
//   line.Send(lockstep.Outgoing());
//   if (const auto both = lockstep.Take()) Step(battle, …);   // else the battle waits
#pragma once
#include <array>
#include <deque>
#include <map>

#include "game/pvp/online/input_data.h"

class Lockstep {
 public:
  explicit Lockstep(int player) : _player(std::size_t(player)) {}  // 0 or 1, as the room counts

  void Hear(const InputData& data);
  void Hear(const PingPong& ping) { Learn(ping.Data); }

  // Ask the player for a command only when this is true, else the command is lost.
  bool HasRoom() const { return _waiting[_player].size() < (_hurries ? 1 : Window); }
  void Give(CmdType command, bool plays);

  // Both players' commands for the next step, in the room's order. Nothing while the other player's is missing.
  std::optional<std::array<GestureData, 2>> Take();
  // The other side has been ahead for a while. Run another turn at once, so that its commands do not pile up.
  bool Hurries() const { return _hurries; }

  InputData Outgoing() const;  // without the sender's id
  PingPong Ping() const { return {.Data = {_sent.begin(), _sent.end()}}; }

  // At the end of the battle both sides stop together: each asks, answers, and repeats that until the other side must
  // have heard it.
  void Suspend() { _suspend |= Asked; }
  bool IsSettled() const { return _farewells > 10; }

 private:
  enum : std::int32_t { Asked = 1, Answered = 2, Both = 3 };
  static constexpr std::size_t Window = 4;    // own commands that wait for the other player's
  static constexpr std::size_t Repeated = 8;  // own commands in each datagram, in case earlier ones got lost
  static constexpr int Ahead = 60;            // steps that a command may come too early

  void Learn(const std::vector<GestureData>& data);

  std::size_t _player;
  std::array<std::deque<GestureData>, 2> _waiting;
  std::deque<GestureData> _sent;               // the last 30
  std::map<std::int32_t, GestureData> _early;  // the other player's, after a gap
  std::int32_t _sentStep = 0, _receivedStep = 0, _suspend = 0;
  int _farewells = 0;
  int _turns = 0;              // since the last look at _spare
  std::size_t _spare = Ahead;  // fewest commands of the other player left after a turn
  bool _hurries = false;
};
