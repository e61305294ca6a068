#include "game/battle/show/debug_ui.h"

#include <utility>

namespace {

std::string NameOf(const AttackData& attack) {
  switch (attack.Type) {
    case AttackType::StepAttack:
      return "ダッシュ攻撃";
    case AttackType::ChargeAttack:
      return "強攻撃";
    case AttackType::SkillAttack:
      return "スキル";
    case AttackType::BurstAttack:
      return "必殺技";
    default:
      return Format("通常攻撃{0}", attack.Motion);
  }
}

}  // namespace

void DebugUI::Hear(const Battle& battle, const BattleLooks& looks, const Event& event) {
  const std::size_t side = std::size_t(event.Side);
  std::string& motion = _shown[side].Motion;
  if (event.What == Event::AttackStarts) {
    const std::size_t attack = std::size_t(event.Id);
    motion =
        NameOf(DataOf(battle, event.Side).Attacks[attack]) + "　" + looks.Of(battle, event.Side).Attacks[attack].Name;
  } else if (event.What == Event::MotionStarts) {
    if (::Motion(event.Id) == ::Motion::BackStep) motion = "バックステップ";
    if (::Motion(event.Id) == ::Motion::Guard) motion = "ガード";
    if (::Motion(event.Id) == ::Motion::Burst) motion = "全開";
  } else if (event.What == Event::Struck) {
    DisplayInfo& attacker = _shown[1 - side];
    if (std::exchange(attacker.IsChainOver, false)) attacker.TotalDamage = 0;
    attacker.TotalDamage += event.Value;
  }
}

void DebugUI::AfterStep(const Battle& battle, const BattleLooks& looks) {
  for (const Event& event : battle.Events) Hear(battle, looks, event);
  for (const std::size_t side : {0, 1}) {
    const Fighter& fighter = battle.Fighters[side];
    if (fighter.Hits == 0) _shown[side].IsChainOver = true;
    info[side].Set(Format("{0}{1}\nダメージ:{2}　ゲージ:{3}　コンボ:{4}", _shown[side].Motion,
                          fighter.Bursting ? "　ブースト中" : "", _shown[side].TotalDamage, int(fighter.Burst),
                          fighter.Combo));
  }
}
