#include "tests/fight/play.h"

#include <algorithm>
#include <atomic>
#include <sstream>
#include <stdexcept>
#include <thread>

namespace {

// Rows as in m_ai_level: the higher, the quicker and the surer.
AILevel LevelOf(int level) {
  const std::int16_t delay = std::int16_t(12 - 2 * level);
  return {.Before = delay,
          .After = delay,
          .Response = std::int16_t(150 + 140 * level),
          .Combo = std::int16_t(200 + 140 * level)};
}

constexpr std::string_view Commands = ".t><gcrso";  // by CmdType

}  // namespace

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
      start->Teams[side].back().Ai = LevelOf(teams.Levels[side]);
    }
  }
  return start;
}

Played Play(std::shared_ptr<const BattleStart> start, unsigned seed, bool records) {
  constexpr int TooLong = 30 * 60 * 30;
  Battle battle(std::move(start));
  AIController left(0, seed * 2 + 1), right(1, seed * 2 + 1000001);
  Played played;
  while (battle.State != BattleState::End && battle.Step < TooLong) {
    const Input input{.Commands = {left.Next(battle), right.Next(battle)}};
    if (records) played.Inputs.push_back(input);
    Step(battle, input);
    played.Seconds += battle.State == BattleState::Play ? 1.0f / 30 : 0;
  }
  played.Ended = battle.State == BattleState::End;
  played.Digest = Digest(battle);
  for (int side : {0, 1}) {
    if (battle.Results[std::size_t(side)] == BattleResultStatus::Win) played.Winner = side;
  }
  return played;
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
