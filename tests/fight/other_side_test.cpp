// Both players of a match see it from their own side.
#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "game/battle/fight/other_side.h"
#include "tests/fight/play.h"

namespace {

// Swapping the sides after each step gives the same battle as swapping them at the start.
TEST(FightSafety, IsTheSameFromTheOtherSide) {
  const Fighters fighters = ReadExampleFighters(ContentFolder() / "fighters.json");
  for (int seed = 0; seed < 40; ++seed) {
    const auto start = StartOf(fighters, *ModeNamed("online"), {{{{seed, seed + 1}, {seed / 6, seed / 6 + 2}}}});
    AbilityData& ability = start->Teams[0][0].Abilities.emplace_back();
    ability = {.When = AbilityData::HpUnder, .Threshold = 0.7f, .Judged = 1, .Receivers = 1, .Attack = 0.2f};
    std::shared_ptr<const BattleStart> turned = FromOtherSide(*start);
    Battle battle(start), other(turned);
    AIController left(0, unsigned(seed)), right(1, unsigned(seed) + 100);
    while (battle.State != BattleState::End) {
      const Input input{.Commands = {left.Next(battle), right.Next(battle)}};
      Step(battle, input);
      Step(other, {.Commands = {input.Commands[1], input.Commands[0]}});
      const std::uint64_t before = Digest(battle);
      TurnRound(battle, turned);
      ASSERT_EQ(Digest(battle), Digest(other)) << seed << " at step " << battle.Step;
      ASSERT_EQ(battle.Winners, other.Winners);
      ASSERT_EQ(battle.Results, other.Results);
      ASSERT_EQ(battle.Events.size(), other.Events.size());
      TurnRound(battle, turned);
      ASSERT_EQ(Digest(battle), before);
    }
  }
}

}  // namespace
