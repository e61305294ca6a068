#include "game/battle/show/in_game_scene.h"

#include <algorithm>

#include "engine/scene/touch_router.h"
#include "engine/ui/keyboard.h"
#include "game/assets/sound_manager.h"
#include "game/battle/show/battle_mode.h"
#include "game/core/constants.h"
#include "game/master/battle_rows.h"

namespace {

constexpr float StepsASecond = 30;
constexpr double HintSeconds = 3.5;
constexpr int GuardDurationKey = 15;  // in sixtieths of a second

CmdType CommandOf(TapArea::Gesture gesture, bool isRight) {
  using enum TapArea::Gesture;
  switch (gesture) {
    case Tap:
      return isRight ? CmdType::TapRight : CmdType::None;
    case Press:
      return isRight ? CmdType::LongPress : CmdType::PressLeft;
    case Release:
      return isRight ? CmdType::Release : CmdType::None;
    case FlickLeft:
      return CmdType::FlickLeft;
    case FlickRight:
      return CmdType::FlickRight;
    default:
      return CmdType::None;
  }
}

}  // namespace

void InGameScene::Created() {
  hud.skillButton.Click().OnClick([this] { _pushed = CmdType::Skill; });
  hud.overdriveButton.Click().OnClick([this] { _pushed = CmdType::Overdrive; });
  hud.pauseButton.OnClick([this] { PauseAsked.Raise(); });
  App::Get<Keyboard>().Pressed.Listen(this, [this](const KeyPress& press) { HearKey(press); });
  App::Get<TouchRouter>().Touched.Listen(this, [this](Point) {
    hud.ShowKeys(false);
    _isTouched = true;
  });
  App::Current().Minimised().Listen(this, [this](bool isMinimised) {
    if (isMinimised) PauseAsked.Raise();
  });
}

InGameScene& BattleMode::Scene() const { return static_cast<InGameScene&>(*Parent()); }

Task<> InGameScene::Initialize() {
  const auto make = InGameMode.Take();
  if (make) co_await (*make)(*this).Initialize();
}

// Nobody leaves a fight by going back.
bool InGameScene::BackScene() {
  if (State.Get() == BattleState::End) return false;
  PauseAsked.Raise();
  return true;
}

void InGameScene::Prepare(BuiltBattle battle) {
  _looks = battle.Looks;
  arena.Load(std::move(battle.Looks));
  _battle.emplace(std::move(battle.Start));
  _before = _battle->Fighters;
  const BattleConfigModel* guard = BattleConfigMap.Find(GuardDurationKey);
  leftArea.PressLimitTime = guard ? float(guard->Value) / 60 : 0;
  leftArea.PressedThreshold = 0.04f;  // a guard must come in time
}

void InGameScene::Frame(float seconds) {
  if (!_battle || !_source) return;
  if (!_isPaused) _due += seconds * StepsASecond * Tempo(*_battle);
  for (; !_isPaused && _due >= 1; --_due) {
    const std::optional<Input> input = _source(*_battle);
    _waits = !input;
    if (_waits) {
      _due = 0;  // asks again a step later
      break;
    }
    _before = _battle->Fighters;
    Step(*_battle, *input);
    arena.Take(*_battle);
    _voices.Take(*_battle, _looks);
