#include "game/battle/show/modes/skill_trial.h"

#include <cmath>

#include "engine/scene/keyboard.h"
#include "game/battle/show/in_game_scene.h"
#include "game/master/battle_rows.h"

Task<> SkillTrial::Initialize() {
  const int attack = Scene().Given(SceneNames::InGame).Attack;
  const int other = std::abs(attack) % 1000 == 210 ? 5010 : 5210;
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
  _start = battle.Start, _looks = battle.Looks;
  Scene().Prepare(std::move(battle));
  co_return;
}

void SkillTrial::FirstShown() {
  BindTools();
  Scene().Begin([this](const Battle& battle) { return Next(battle); });
}

std::optional<Input> SkillTrial::Next(const Battle& battle) {
  if (!_first && battle.State == BattleState::Play) _first = battle;
  tools.AfterStep(battle, _looks);
  Input input;
  if (tools.IsShown()) {
    input.Commands = {Scene().Touch(), tools.stopEnemy.On.Get() ? CmdType::None : _enemy.Next(battle)};
    return input;
  }
  if (!_isOverdrive && battle.Step % 75 == 70) input.Commands[std::size_t(_side)] = CmdType::Skill;
  // Asks for the overdrive right after burst mode begins, as most players do.
  const int beat = battle.Step % 240;
  if (_isOverdrive && beat == 70) Scene().Edit().Fighters[std::size_t(_side)].Burst = DataOf(battle, _side).BurstMax;
  if (_isOverdrive && beat >= 70 && beat < 100) input.Commands[std::size_t(_side)] = CmdType::Overdrive;
  return input;
}

void SkillTrial::BindTools() {
  App::Get<Keyboard>().Pressed.Listen(this, [this](const KeyPress& press) {
    if (press.Down && press.Key == "F3") tools.Show(!tools.IsShown());
  });
  for (Toggle* toggle : {&tools.noDamage, &tools.stopEnemy}) toggle->On = true;
  tools.noDamage.On.Listen(this, [this](bool on) { _start->Rules.Invincible = {on, on}; });
  tools.pace.Value = 0.5f, tools.place.Value = 0.35f;
  tools.pace.Value.Listen(this, [this](float share) { Scene().SetTimeScale(2 * share); });
  const auto change = [this](Slider& slider, auto how) {
    slider.Value.Listen(this, [this, how](float share) {
      if (tools.IsShown()) how(Scene().Edit().Fighters[0], share);
    });
  };
  change(tools.gauge,
         [this](Fighter& me, float share) { me.Burst = share * _start->Teams[0][std::size_t(me.Member)].BurstMax; });
  change(tools.place, [](Fighter& me, float share) { me.X = std::lerp(-10.0f, 10.0f, share); });
  const auto fell = [this](std::initializer_list<std::size_t> sides) {
    Battle& battle = Scene().Edit();
    for (const std::size_t side : sides) battle.Hp[side][std::size_t(battle.Fighters[side].Member)] = 0;
  };
  tools.win.OnClick([fell] { fell({1}); });
  tools.lose.OnClick([fell] { fell({0}); });
  tools.draw.OnClick([fell] { fell({0, 1}); });
  tools.save.OnClick([this] { _saved = Scene().Now(); });
  tools.restore.OnClick([this] {
    if (_saved) Scene().Restore(*_saved);
  });
  tools.reset.OnClick([this] {
    if (_first) Scene().Restore(*_first);
  });
}
