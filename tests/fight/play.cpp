#include "tests/fight/play.h"

#include <algorithm>
#include <atomic>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "engine/base/files.h"
#include "game/master/battle_rows.h"

namespace {

constexpr std::string_view Commands = ".t><gcrso";  // indices are CmdType

}  // namespace

// The row of m_ai_level for a fighter of medium speed.
AILevel HandOf(int level) {
  if (level < 1) return {.Response = 0};
  static const auto rows =
      FromJson<std::vector<AILevelModel>>(ReadFile(ContentFolder() / "tables" / "m_ai_level.json").value()).value();
  const AILevelModel& row = *std::ranges::find(rows, level, &AILevelModel::AILevelId);
  return {.Before = std::int16_t(row.DelayNormalBefore),
          .After = std::int16_t(row.DelayNormalAfter),
          .GuardMin = std::int16_t(row.DelayGuardMin),
          .GuardMax = std::int16_t(row.DelayGuardMax),
          .Response = std::int16_t(row.ReactionRate),
          .Combo = std::int16_t(row.ComboRate)};
}

const Mode* ModeNamed(const std::string& name) {
  const auto* found = std::ranges::find(Modes, name, &Mode::Name);
  return found == std::end(Modes) ? nullptr : found;
}

std::shared_ptr<BattleStart> StartOf(const Fighters& fighters, const Mode& mode, const Teams& teams) {
  auto start = std::make_shared<BattleStart>();
  start->Rules = mode.Rules;
  for (std::size_t side : {0, 1}) {
    for (const int member : teams.Members[side]) {
      start->Teams[side].push_back(fighters[std::size_t(member) % fighters.size()].Data);
      start->Teams[side].back().Ai = HandOf(teams.Levels[side]);
    }
  }
  return start;
}

Played Play(std::shared_ptr<const BattleStart> start, unsigned seed, bool records, int taps) {
  constexpr int TooLong = 30 * 60 * 30;
  Battle battle(std::move(start));
  AIController left(0, seed * 2 + 1), right(1, seed * 2 + 1000001);
  Played played;
  int gap = 0;  // steps since the last blow
  std::array<int, 2> full{};
  const auto endGap = [&] {
    if (gap > 45) played.Idle += float(gap) / 30;
    gap = 0;
  };
  while (battle.State != BattleState::End && battle.Step < TooLong) {
    const bool tapped = taps > 0 && (unsigned(battle.Step) + seed) % unsigned(taps) == 0;
    const CmdType mine = taps == 0 ? left.Next(battle) : tapped ? CmdType::TapRight : CmdType::None;
    const Input input{.Commands = {mine, right.Next(battle)}};
    if (records) played.Inputs.push_back(input);
    Step(battle, input);
    const bool meets = std::ranges::any_of(battle.Events, [](const Event& event) {
      return event.What >= Event::Struck && event.What <= Event::GuardBroken;
    });
    if (battle.State == BattleState::Play) {
      played.Seconds += 1.0f / 30;
      gap += battle.Invoker < 0;
    }
    for (const std::size_t side : {0, 1}) {
      const Fighter& me = battle.Fighters[side];
      const bool isFull = !me.Bursting && me.Burst >= DataOf(battle, int(side)).BurstMax;
      full[side] = isFull ? full[side] + (battle.State == BattleState::Play && battle.Invoker < 0) : 0;
      played.Full = std::max(played.Full, float(full[side]) / 30);
    }
    if (meets || battle.State != BattleState::Play) endGap();
  }
  played.Ended = battle.State == BattleState::End;
  played.Digest = Digest(battle);
  played.Left = HpShareOf(battle, 0);
  for (int side : {0, 1}) {
    if (battle.Results[std::size_t(side)] == BattleResultStatus::Win) played.Winner = side;
  }
  return played;
}

Battle AtItsEnd(std::shared_ptr<const BattleStart> start, const std::vector<Input>& inputs) {
  Battle battle(std::move(start));
  for (const Input& input : inputs) Step(battle, input);
  return battle;
}

std::vector<Played> PlayAll(unsigned count, const std::function<Played(unsigned)>& play) {
  std::vector<Played> played(count);
  std::atomic<unsigned> next = 0;
  std::vector<std::jthread> workers;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
    workers.emplace_back([&] {
      for (unsigned at; (at = next++) < count;) played[at] = play(at);
    });
  }
  workers.clear();
  return played;
}

std::string Write(const Recording& recording) {
  std::ostringstream text;
  text << recording.Mode << '\n';
  for (const auto& tools : recording.Tools) {
    for (const std::string& tool : tools) text << tool << ' ';
    text << '\n';
  }
  const auto& inputs = recording.Inputs;
  for (std::size_t at = 0, end = 0; at < inputs.size(); at = end) {
    while (end < inputs.size() && inputs[end].Commands == inputs[at].Commands) ++end;
    const auto& [left, right] = inputs[at].Commands;
    text << end - at << ' ' << Commands[std::size_t(left)] << Commands[std::size_t(right)] << '\n';
  }
  return text.str();
}

Recording ReadRecording(const std::string& text) {
  Recording recording;
  std::istringstream lines(text);
  std::getline(lines, recording.Mode);
  for (auto& tools : recording.Tools) {
    std::string line, tool;
    std::getline(lines, line);
    for (std::istringstream words(line); words >> tool;) tools.push_back(tool);
  }
  std::size_t count = 0;
  std::string pair;
  while (lines >> count >> pair) {
    const std::size_t left = Commands.find(pair.front()), right = Commands.find(pair.back());
    if (pair.size() != 2 || left == Commands.npos || right == Commands.npos || count > 100000)
      throw std::runtime_error("what is " + pair + "?");
    recording.Inputs.insert(recording.Inputs.end(), count, {.Commands = {CmdType(left), CmdType(right)}});
  }
  if (!lines.eof()) throw std::runtime_error("the recording is damaged");
  return recording;
}
