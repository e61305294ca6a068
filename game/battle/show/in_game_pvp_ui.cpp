#include "game/battle/show/in_game_pvp_ui.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/battle/show/battle_banner.h"

namespace {
constexpr int LastSeconds = 10;    // are counted aloud
constexpr float HintSeconds = 14;  // of the fight, in which the touch areas are explained
}  // namespace

void InGameTimerUI::SetRemainTime(int seconds) {
  if (std::exchange(_seconds, seconds) == seconds) return;
  timer.Set(seconds < 0 ? "∞" : std::to_string(seconds));
  timer.SetColor(seconds >= 0 && seconds <= LastSeconds ? Color::Hex(0xFF8A6A) : Color::Hex(0xFFFFFF));
  if (seconds > 0 && seconds <= LastSeconds) App::Get<SoundManager>().PlaySe(BattleSeType::TIME_COUNT);
}

void InGameTimerUI::SetRound(std::string_view word, int current, int max) {
  waves.Set(Format("{0} {1}/{2}", word, current, max));
}

void InGamePvpUI::Created() { enemyOverdrive.HasSound = false; }

void InGamePvpUI::Come(float share) {
  above.Motion.Offset = {0, -190 * (1 - share)};
  controls.Motion.Offset = {0, 420 * (1 - share)};
}

void InGamePvpUI::MakeRoom(bool forFaces, bool forNames) {
  hitCounter.IsCovered = forFaces;
  playerHpGauge.MakeRoom(forNames), enemyHpGauge.MakeRoom(forNames);
}

void InGamePvpUI::Press(bool guards, bool attacks) { _presses = {guards, attacks}; }

void InGamePvpUI::ShowKeys(bool on) {
  on &= !_isWatched;
  for (Text& key : keys) key.Show(on);
  _showsKeys = on;
}

void InGamePvpUI::SetWatched() {
  _isWatched = true;
  ShowKeys(false);
  skillButton.Motion.Alpha = overdriveButton.Motion.Alpha = 0.5f;
}

void InGamePvpUI::Frame(float seconds) {
  for (const std::size_t side : {0, 1}) {
    float& pressed = _pressed[side];
    pressed = std::clamp(pressed + (_presses[side] ? 14 : -7) * seconds, 0.0f, 1.0f);
    Image& button = side == 0 ? guardButton : attackButton;
    button.Motion.Scale = Point{1, 1} * (1 - 0.1f * pressed);
    button.Motion.Offset = {0, 5 * pressed};
  }
  keys[keys.size() - 1].Show(_showsKeys && autoButton.IsShown());  // that of AUTO
  hints.Motion.Alpha = std::clamp(HintSeconds - _played, 0.0f, 1.0f);
  if (controls.Motion.Alpha > 0) _played += seconds;
}

void InGamePvpUI::Update(const Battle& battle, const BattleLooks& looks) {
  playerHpGauge.Update(battle, looks, 0);
  enemyHpGauge.Update(battle, looks, 1);
  timer.SetRemainTime(battle.Rest < 0 ? UnlimitedTime : (battle.Rest + StepsASecond - 1) / StepsASecond);
  timer.SetRound(RoundWord(battle), battle.Round + 1, int(looks.Teams[1].size()));
  next.Show(battle.State == BattleState::WaveMove && battle.Fighters[0].Motion == Motion::Step);
  const bool isFought = battle.State == BattleState::Play;
  if (battle.Invoker == 1) hitCounter.Forget();  // the opponent's overdrive ends the count
  hitCounter.Update(isFought || battle.State == BattleState::Finish ? battle.Fighters[0].Hits : 0);
  // Hides the buttons during an overdrive, and everything during the last blow.
  controls.Motion.Alpha = (isFought && battle.Invoker < 0) || battle.State == BattleState::Start ? 1 : 0;
  const auto update = [&](int side, SkillButton& skill, OverdriveButton& overdrive) {
    const Fighter& fighter = battle.Fighters[std::size_t(side)];
    const FighterData& data = DataOf(battle, side);
    const FighterLook& look = looks.Of(battle, side);
    skill.Show(look.SkillAttackId > 0);
    skill.UpdateRecastTime(float(fighter.Recast) / StepsASecond, float(data.Recast) / StepsASecond);
    overdrive.BurnIn(int(look.Who.Attribute));
    overdrive.UpdateBurst(fighter.Burst, data.BurstMax, fighter.Bursting, look.BurstAttackId > 0);
  };
  update(0, skillButton, overdriveButton);
  update(1, enemySkill, enemyOverdrive);
}

void InGamePvpUI::SetActiveAutoBattle(bool isAuto) {
  autoButton.Style(isAuto ? "auto on" : "auto off");
  guardButton.Motion.Alpha = attackButton.Motion.Alpha = isAuto ? 0.5f : 1;
  hints.Show(!isAuto);
}
