#include <algorithm>
#include <cmath>

#include "game/battle/fight/turn.h"

namespace {

// The hit stop of the attacker and of the struck fighter, in steps.
struct Stops {
  std::int16_t Attacker, Struck;
};
constexpr Stops StopsOf[] = {{0, 0}, {2, 5}, {3, 7}, {6, 10}, {0, 0}};
static_assert(std::size(StopsOf) == std::size_t(Weight::Overdrive) + 1);
constexpr Stops GuardStops = {2, 3}, BrokenGuardStops = {6, 10};
constexpr int LongCombo = 5;      // from this hit on the struck one stands still longer
constexpr int EndlessCombo = 10;  // this hit fells the opponent, so that no combo is endless

Stops StopsAt(Weight weight, bool guarded, bool broken, int hits) {
  if (weight == Weight::None || weight == Weight::Overdrive) return StopsOf[int(weight)];
  if (guarded) return broken ? BrokenGuardStops : GuardStops;
  Stops stops = StopsOf[int(weight)];
  if (hits + 1 >= LongCombo) ++stops.Struck;
  return stops;
}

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
bool Apply(Turn& attacker, const AttackData& attack, const Hit& hit) {
  if (attacker.FoeHp < 1) return false;
  Turn me = attacker.Other();
  Fighter& body = me.Me;
  body.ComboWish = false;
  const bool guarded = body.Action == ActionState::Guard, breaks = attack.GuardRate >= 1;
  const bool last = hit.Index == attack.Hits && attack.Hits > 1 && attack.LastReaction != DamageType::None;
  const bool fells = attacker.Me.Combo >= EndlessCombo && attack.Type != AttackType::BurstAttack;
  const Stops stops = StopsAt(WeightOf(attack, hit.Index), guarded, breaks, attacker.Me.Hits);
  if (attacker.Me.Stop == 0) attacker.Me.Stop = stops.Attacker;
  body.Damage = {.By = attack.Type,
                 .Reaction = fells  ? DamageType::HitOver
                             : last ? attack.LastReaction
                                    : attack.Reaction,
                 .Stop = stops.Struck,
                 .Knockback = attack.Knockback,
                 .Flight = attack.Flight,
                 .FlightTime = attack.FlightTime,
                 .Burst = attack.Burst};
  const int damage = CalcDamage(attacker, attack, guarded);
  if (!me.Battle.Start->Rules.Invincible[me.Side] || attacker.Me.Deadly) me.Hp = std::max(0, me.Hp - damage);
  if (me.Hp < 1 && attack.Type == AttackType::BurstAttack && attacker.Side == 0 && IsFinalRound(me.Battle))
    me.Battle.Tally.FinishedByOverdrive = true;
  CheckAbilities(me);

  const auto tell = [&](Event::Kind what) {
    me.Tell({.What = what,
             .Id = hit.Attack,
             .Value = attacker.Me.Deadly ? 0 : damage,
             .How = WeightOf(attack, hit.Index),
             .IsLast = me.Hp < 1});
  };
  if (guarded && !breaks) {
    if (std::fabs(body.X + me.Facing * 10) <= 1) Push(attacker, -attack.Knockback, 3);
    Push(me, -attack.Knockback / 2, 3);
    AddBurst(me, attack.Burst / 4);
    body.Stop = stops.Struck;
    Enter(me, Motion::GuardHit);
    tell(Event::Guarded);
    return false;
  }
  if (guarded) {
    tell(Event::GuardBroken);
  } else {
    Fighter& receiver = attack.Added.OnFoe ? body : attacker.Me;
    receiver.AttackBoost += attack.Added.Attack;
    receiver.DefenseBoost += attack.Added.Defense;
    receiver.GaugeBoost += attack.Added.Gauge;
  }
  tell(Event::Struck);
  Change(me, ActionState::Damage, true);
  return true;
}

void Process(Battle& battle, const Hit& hit) {
  Turn attacker(battle, hit.Side);
  const AttackData& attack = attacker.Data.Attacks[hit.Attack];
  Fighter& me = attacker.Me;
  if (me.Counted != hit.Attack) {
    ++me.Combo;
    me.Counted = hit.Attack;
  }
  const bool landed = Apply(attacker, attack, hit);
  me.Hits = landed ? std::int16_t(std::min(99, me.Hits + 1)) : std::int16_t(0);
  if (hit.Side == 0) battle.Tally.LongestCombo = std::max(battle.Tally.LongestCombo, me.Hits);
  AddBurst(attacker, attack.Burst / float(std::max<int>(1, attack.Hits)) * (landed ? 1 : 0.5f));
}

}  // namespace

Weight WeightOf(const AttackData& attack, int hit) {
  return hit >= attack.Hits || attack.Weight == Weight::None || attack.Weight == Weight::Overdrive ? attack.Weight
                                                                                                   : Weight::Light;
}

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
  const float gain = amount * factor * turn.Data.GaugeScale * std::max(0.0f, 1 + turn.Me.GaugeBoost);
  turn.Me.Burst = std::clamp(turn.Me.Burst + gain, 0.0f, turn.Data.BurstMax);
}
