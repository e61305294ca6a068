#include "game/pvp/online/lockstep.h"

#include <algorithm>
#include <utility>

namespace {
constexpr std::size_t Kept = 30;
constexpr int LongEnough = 15;  // turns
}  // namespace

// Commands arrive in any order and several times. The first one for a step counts.
void Lockstep::Learn(const std::vector<GestureData>& data) {
  const std::int32_t most = _receivedStep - std::int32_t(_waiting[1 - _player].size()) + Ahead;
  for (const GestureData& gesture : data) {
    if (gesture.F > _receivedStep && gesture.F <= most) _early.emplace(gesture.F, gesture);
  }
  while (!_early.empty() && _early.begin()->first == _receivedStep + 1) {
    _waiting[1 - _player].push_back(_early.begin()->second);
    _early.erase(_early.begin());
    ++_receivedStep;
  }
}

// The other side's wish to stop counts only when the battle is over here, too.
void Lockstep::Hear(const InputData& data) {
  Learn(data.Data);
  if (data.Flag & _suspend & Asked) _suspend = Both;
}

void Lockstep::Give(CmdType command, bool plays) {
  const GestureData gesture{++_sentStep, command, std::int16_t(plays)};
  _waiting[_player].push_back(gesture);
  _sent.push_back(gesture);
  if (_sent.size() > Kept) _sent.pop_front();
}

std::optional<std::array<GestureData, 2>> Lockstep::Take() {
  _hurries = false;
  if (_suspend == Both) ++_farewells;
  if (_suspend == Both || _waiting[0].empty() || _waiting[1].empty()) return _spare = 0, std::nullopt;
  const std::array both{_waiting[0].front(), _waiting[1].front()};
  for (auto& waiting : _waiting) waiting.pop_front();
  _spare = std::min(_spare, _waiting[1 - _player].size());
  if (++_turns < LongEnough) return both;
  _hurries = std::exchange(_spare, Ahead) > 0;
  _turns = 0;
  return both;
}

InputData Lockstep::Outgoing() const {
  const auto repeated = std::min<std::ptrdiff_t>(Repeated, std::ssize(_sent));
  return {.Flag = _suspend, .Data = {_sent.end() - repeated, _sent.end()}};
}
