#include <bit>

#include "game/battle/fight/turn.h"

namespace {

bool Holds(const Battle& battle, const AbilityData& ability) {
  for (int side = 0; side < 2; ++side)
    for (std::size_t i = 0; i < battle.Start->Teams[side].size(); ++i) {
      if (!(ability.Judged >> NumberOf(side, int(i)) & 1)) continue;
      const float rate = float(battle.Hp[side][i]) / float(battle.Start->Teams[side][i].MaxHp);
      const bool holds = ability.When == AbilityData::HpUpper ? rate >= ability.Threshold
                         : ability.When == AbilityData::HpUnder
                             ? rate <= ability.Threshold
                             : ability.When == AbilityData::Dead && battle.Hp[side][i] < 1;
      if (!holds) return false;
    }
  return true;
}

// Calls use(ability) for every ability that the fighter has received.
template <class Use>
void Received(const Turn& turn, Use use) {
  for (std::uint64_t rest = turn.Me.Received; rest != 0; rest &= rest - 1) {
    const AbilityPlace at = AbilityAt(std::countr_zero(rest));
    use(turn.Battle.Start->Teams[at.Side][at.Member].Abilities[at.Which]);
  }
}

}  // namespace

void CheckAbilities(Turn& owner) {
  for (std::size_t n = 0; n < std::min<std::size_t>(2, owner.Data.Abilities.size()); ++n) {
    const AbilityData& ability = owner.Data.Abilities[n];
    const bool holds = Holds(owner.Battle, ability);
    const int number = NumberOf({owner.Side, owner.Me.Member, int(n)});
    for (int side = 0; side < 2; ++side) {
      Turn target(owner.Battle, side);
      if (!(ability.Receivers >> NumberOf(side, target.Me.Member) & 1)) continue;
      if (bool(target.Me.Received >> number & 1) == holds) continue;
      target.Me.Received ^= std::uint64_t(1) << number;
      target.Tell(holds ? Event::AbilityOn : Event::AbilityOff, number);
    }
  }
}

float CurrentAtk(const Turn& turn) {
  float factor = 1 + turn.Me.AttackBoost;
  Received(turn, [&](const AbilityData& ability) { factor += ability.Attack; });
  return float(turn.Data.Attack) * factor;
}
float CurrentDef(const Turn& turn) {
  float factor = 1 + turn.Me.DefenseBoost;
  Received(turn, [&](const AbilityData& ability) { factor += ability.Defense; });
  return float(turn.Data.Defense) * factor;
}
