#include "game/battle/modes/skill_trial.h"

#include "game/battle/show/in_game_scene.h"
#include "game/battle/staging/staging_page.h"
#include "game/master/battle_rows.h"

Task<> SkillTrial::Initialize() {
  const int attack = StagedAttack.Take().value_or(0), other = std::abs(attack) == 5210 ? 5010 : 5210;
  _side = attack < 0 ? 1 : 0;
  BuiltBattle battle;
  const auto add = [&](int side, int move) {
    for (const EnemyModel& enemy : EnemyMap) {
      if (enemy.SpecialAttackId != move && enemy.OverdriveAttackId != move) continue;
      _isOverdrive |= enemy.OverdriveAttackId == move;
      CharacterParameters who = ParametersOf(enemy);
      who.RecastSeconds = 2;
      return AddFighter(battle, side, who);
    }
  };
  add(_side, std::abs(attack)), add(1 - _side, other);
  AimAbilities(battle);
  battle.Start->Rules.Invincible = {true, true};
  battle.Looks.Backgrounds = {"bg_ing_bt_00101"};
  Scene().Prepare(std::move(battle));
  co_return;
}

void SkillTrial::FirstShown() {
  Scene().Begin([this](const Battle& battle) {
    Input input;
    if (!_isOverdrive && battle.Step % 75 == 70) input.Commands[std::size_t(_side)] = CmdType::Skill;
    if (_isOverdrive && battle.Step % 240 == 70) input.Order = Order::Show;
    return std::optional(input);
  });
}
