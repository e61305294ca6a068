// Brings the commands of two players together, so that both machines run the same battle. Plain logic without a line or
// a clock: whoever owns it passes on what comes and goes, and turns it once every 1/30 s, however fast the screen is.
//
//   lockstep.Hear(datagram);                                // as many as there are
//   if (lockstep.HasRoom()) lockstep.Give(touch, plays);
//   line.Send(lockstep.Outgoing());
//   if (const auto both = lockstep.Take()) Step(battle, …);   // else the battle stands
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

  // Whoever asks the player for a command without room for it loses it.
  bool HasRoom() const { return _waiting[_player].size() < (_hurries ? 1 : Window); }
  void Give(CmdType command, bool plays);

  // Both players' commands for the next step, in the room's order; nothing while the other's are missing.
  std::optional<std::array<GestureData, 2>> Take();
  // The other has been ahead for a while: another turn may follow at once, so that nobody's commands wait needlessly.
  bool Hurries() const { return _hurries; }

  InputData Outgoing() const;  // its sender adds the id
  PingPong Ping() const { return {.Data = {_sent.begin(), _sent.end()}}; }

  // At the end of the battle both stop together: each asks, answers, and goes on sending until the other must know.
  void Suspend() { _suspend |= Asked; }
  bool IsSettled() const { return _farewells > 10; }

 private:
  enum : std::int32_t { Asked = 1, Answered = 2, Both = 3 };
  static constexpr std::size_t Window = 4;    // own commands that wait for the other's
  static constexpr std::size_t Repeated = 8;  // in each datagram: the other may lack some that are used up here
  static constexpr int Ahead = 60;            // steps that a command may come too early

  void Learn(const std::vector<GestureData>& data);

  std::size_t _player;
  std::array<std::deque<GestureData>, 2> _waiting;
  std::deque<GestureData> _sent;               // the last 30
  std::map<std::int32_t, GestureData> _early;  // the other's, beyond a gap
  std::int32_t _sentStep = 0, _receivedStep = 0, _suspend = 0;
  int _farewells = 0;
  int _turns = 0;              // since the last look at _spare
  std::size_t _spare = Ahead;  // of the other's commands, as many were left after every turn
  bool _hurries = false;
};
