#include "server/online/referee.h"

#include "game/battle/build/pvp_battle.h"
#include "game/pvp/online/room.h"

namespace {

// Builds the fight as the room's first player sees it.
struct FirstSeat : Room {
  void Ready() override {}
  void Action(std::string) override {}
  void End(const std::vector<std::string>&) override {}
  void Close() override {}
};

}  // namespace

std::optional<std::vector<int>> FightAgain(PvpBattleStartModel match, const std::array<Commands, 2>& told) {
  match.Room = std::make_shared<FirstSeat>();
  Battle battle(BuildPvpBattle(match).Start);
  const std::size_t steps = std::min(told[0].size(), told[1].size());
  for (std::size_t step = 0; step < steps && battle.Results[0] == BattleResultStatus::None; ++step)
    Step(battle, {{told[0][step], told[1][step]}});
  while (battle.State == BattleState::Finish) Step(battle, {});  // commands no longer count
  if (battle.Results[0] == BattleResultStatus::None) return std::nullopt;
  return std::vector<int>(battle.Winners.begin(), battle.Winners.end());
}
