#include "game/battle/fight/other_side.h"

#include <bit>
#include <utility>

namespace {

void Turn(std::int8_t& side) {
  if (side >= 0) side = std::int8_t(1 - side);
}

void Turn(Fighter& fighter) {
  for (float* x : {&fighter.X, &fighter.Seen.X, &fighter.From, &fighter.To, &fighter.PushEnd, &fighter.PushSpeed})
    *x = -*x;
  fighter.Received = std::rotl(fighter.Received, NumberOf({1, 0, 0}));
}

// Events of the whole battle have no side.
void Turn(Event& event) {
  using enum Event::Kind;
  for (const Event::Kind all : {Opens, Fight, TimeUp, Concludes, Ended})
    if (event.What == all) return;
  Turn(event.Side);
  if (event.What == Event::AbilityOn || event.What == Event::AbilityOff) event.Id ^= NumberOf({1, 0, 0});
}

}  // namespace

std::shared_ptr<const BattleStart> FromOtherSide(const BattleStart& start) {
  auto other = std::make_shared<BattleStart>(start);
  std::swap(other->Teams[0], other->Teams[1]);
  std::swap(other->Rules.Invincible[0], other->Rules.Invincible[1]);
  Turn(other->Rules.First);
  for (auto& team : other->Teams) {
    for (FighterData& fighter : team) {
      for (AbilityData& ability : fighter.Abilities) {
        for (std::uint32_t* fighters : {&ability.Judged, &ability.Receivers})
          *fighters = std::rotl(*fighters, NumberOf(1, 0));
      }
    }
  }
  return other;
}

void TurnRound(Battle& battle, std::shared_ptr<const BattleStart>& start) {
  std::swap(battle.Start, start);
  std::swap(battle.Fighters[0], battle.Fighters[1]);
  std::swap(battle.Hp[0], battle.Hp[1]);
  std::swap(battle.Results[0], battle.Results[1]);
  for (Fighter& fighter : battle.Fighters) Turn(fighter);
  for (Shot& shot : battle.Shots) Turn(shot.Side), shot.X = -shot.X, shot.SpeedX = -shot.SpeedX;
  for (Hit& hit : battle.Hits) Turn(hit.Side);
  for (std::int8_t& side : battle.Overdrives) Turn(side);
  for (std::int8_t& side : battle.Winners) Turn(side);
  for (Event& event : battle.Events) Turn(event);
  Turn(battle.Invoker);
}
