#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

float Guts(const BattleStart& start, float rate) {
  for (std::size_t i = 0; i < start.GutsRanges.size(); ++i)
    if (start.GutsRanges[i] <= rate) return start.GutsValues[i];
  return 1;
}

float ComboFactor(int combo) { return combo <= 2 ? 1.f : 1 - 0.1f * float(std::min(combo, 10) - 1); }

// In single precision and in this order, so that both players of a match get the same.
int CalcDamage(const Turn& attacker, const AttackData& attack, bool guarded) {
  const Turn defender = attacker.Other();
  const float atk = attacker.Me.Deadly ? 2147483648.f : CurrentAtk(attacker), def = CurrentDef(defender);
  const float value = atk + def <= 0 ? 0 : atk * atk / (def + atk);
  const float rate = float(defender.Hp) / float(defender.Data.MaxHp);
  const float guts = 1 - (Guts(*attacker.Battle.Start, rate) * defender.Data.GutsScale - 1);
  float raw =
      guts * (value * attack.Damage / 1000) * ComboFactor(attacker.Me.Combo) / float(std::max<int>(1, attack.Hits));
  if (guarded) raw *= attack.GuardRate;
  return raw > 0 ? int(std::min(std::floor(raw), 1e9f)) : 0;
}

// True when the hit lands; false when it meets a guard or a fallen fighter.
bool Apply(Turn& attacker, const AttackData& attack, int index, int hitIndex) {
  if (attacker.FoeHp < 1) return false;
  Turn me = attacker.Other();
  Fighter& body = me.Me;
  body.ComboWish = false;
  const bool last = hitIndex == attack.Hits && attack.Hits > 1 && attack.LastReaction != DamageType::None;
  body.Damage = {attack.Type,   last ? attack.LastReaction : attack.Reaction,
                 attack.Stop,   attack.Knockback,
                 attack.Flight, attack.FlightTime,
                 attack.Burst};
  const bool guarded = body.Action == ActionState::Guard;
  const int damage = CalcDamage(attacker, attack, guarded);
  if (!me.Battle.Start->Rules.Invincible[me.Side] || attacker.Me.Deadly) me.Hp = std::max(0, me.Hp - damage);
  if (me.Hp < 1 && attack.Type == AttackType::BurstAttack && attacker.Side == 0 && IsFinalRound(me.Battle))
    me.Battle.Tally.FinishedByOverdrive = true;
  CheckAbilities(me);

  if (guarded && attack.GuardRate < 1) {
    if (std::fabs(body.X + me.Facing * 10) <= 1) Push(attacker, -attack.Knockback, 3);
    Push(me, -attack.Knockback / 2, 3);
    AddBurst(me, attack.Burst / 4);
    Enter(me, Motion::GuardHit);
    me.Tell(Event::Guarded, index, damage);
    return false;
  }
  if (guarded) {
    me.Tell(Event::GuardBroken, index, damage);
  } else {
    Fighter& receiver = attack.Added.OnFoe ? body : attacker.Me;
    receiver.AttackBoost += attack.Added.Attack, receiver.DefenseBoost += attack.Added.Defense;
  }
  me.Tell(Event::Struck, index, damage);
  Change(me, ActionState::Damage, true);
  return true;
}

void Process(Battle& battle, const Hit& hit) {
  Turn attacker(battle, hit.Side);
  const AttackData& attack = attacker.Data.Attacks[hit.Attack];
  Fighter& me = attacker.Me;
  if (me.Stop == 0) me.Stop = attack.HitStop;
  if (me.Counted != hit.Attack) ++me.Combo, me.Counted = hit.Attack;
  const bool landed = Apply(attacker, attack, hit.Attack, hit.Index);
  me.Hits = landed ? std::int16_t(std::min(99, me.Hits + 1)) : std::int16_t(0);
  if (hit.Side == 0) battle.Tally.LongestCombo = std::max(battle.Tally.LongestCombo, me.Hits);
  AddBurst(attacker, attack.Burst / float(std::max<int>(1, attack.Hits)) * (landed ? 1 : 0.5f));
}

}  // namespace

// One hit of each side a step, in the order they were struck; the others wait for the next step.
void ResolveHits(Battle& battle) {
  std::array<bool, 2> had{};
  for (std::size_t i = 0; i < battle.Hits.size();) {
    const Hit hit = battle.Hits[i];
    if (had[hit.Side]) {
      ++i;
      continue;
    }
    had[hit.Side] = true;
    battle.Hits.erase(battle.Hits.begin() + i);
    Process(battle, hit);
  }
}

void AddBurst(Turn& turn, float amount) {
  if (turn.Me.Bursting) return;
  const float rate = float(turn.Hp) / float(turn.Data.MaxHp);
  const float factor = rate > 0.5f ? 1 : rate > 0.3f ? 1.05f : rate > 0.15f ? 1.1f : 1.25f;
  turn.Me.Burst = std::clamp(turn.Me.Burst + amount * factor, 0.f, turn.Data.BurstMax);
}
