#include "game/battle/build/pvp_battle.h"

#include <algorithm>
#include <random>

#include "game/battle/fight/other_side.h"
#include "game/character/passive_effects.h"
#include "game/core/constants.h"
#include "game/deck/lineup.h"
#include "game/master/consts.h"
#include "game/pvp/online/room.h"

using MiscEnums::LeagueType;

// Online, the side with more hit points wins a round, and the room's first player moves first in a step. Against the
// computer only a knock-out wins, and the computer moves first.
BuiltBattle BuildPvpBattle(const PvpBattleStartModel& match) {
  BuiltBattle battle;
  BattleStart& start = *battle.Start;
  const bool isOnline = match.Room != nullptr;
  start.Rules = {.Pairs = true,
                 .ByHp = isOnline,
                 .LimitPerRound = true,
                 .Limit = std::clamp(PvpBattleTime(), 1, 3600) * StepsASecond,
                 .First = std::int8_t(isOnline ? match.Room->PlayerId : 1)};
  SetGuts(start);
  const int ownLevel = match.LeagueType == LeagueType::ALeague ? ConstOr("league_ai_level_id", 1) : -1;
  // The cards of a side strengthen each other as the choice of fighters has shown, and their gauges are full.
  const auto add = [&](int side, const auto& cards, const Lineup& team) {
    const Formation formation{.Characters = team.At(cards), .League = match.EventLeague()};
    for (const UpdatedCharacterStatusContext& context : ComputePassiveEffects(formation)) {
      CharacterParameters who = ParametersOf(*context.Character, context.After);
      who.GaugeInitial = 1;
      who.AILevelId = side == 0                                                              ? ownLevel
                      : context.Character == cards.front().get() && match.EnemyAILevelId > 0 ? match.EnemyAILevelId
                                                                                             : 1;
      AddFighter(battle, side, who);
    }
  };
  add(0, match.PlayerCharacters, match.Player.Team()), add(1, match.OpponentCharacters, match.Opponent.Team());
  AimAbilities(battle);
  const bool isShip = match.BattleShipId > 0;
  battle.Looks.Backgrounds = {!match.Background.empty() ? match.Background
                              : isShip                  ? "bg_ing_bt_02101"
                                                        : "bg_ing_bt_02001"};
  battle.Looks.Music = {std::string(isShip ? BGM_BATTLESHIP_BATTLE : BGM_PVP_BATTLE)};
  return battle;
}

std::string Rehearse(const BattleStart& start, int playerId) {
  constexpr int Steps = 60 * StepsASecond, Commands = int(CmdType::Overdrive) + 1;
  Battle battle(playerId == 0 ? std::make_shared<BattleStart>(start) : FromOtherSide(start));
  std::minstd_rand random(1);
  const auto any = [&] { return CmdType(random() % Commands); };
  for (int step = 0; step < Steps; ++step) {
    const CmdType first = any(), second = any();
    Step(battle, {{first, second}});
  }
  return std::to_string(Digest(battle));
}
