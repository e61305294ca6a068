#include "game/battle/show/fight_pause.h"

#include "engine/scene/closing.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/battle/show/in_game_scene.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_manager.h"
#include "game/gui/popup_mask.h"
#include "game/pvp/pvp_battle_start_model.h"

void FightPause::Created() {
  App::Get<Closing>().Listen(this, [this](bool& closes) {
    if (!closes || !CanBeLost() || _closing.Running()) return;
    closes = false;
    _closing = Close();
  });
  App::Get<Keyboard>().Away.Listen(this, [this] {
    if (_pause != Pause::NotAllowed) AskForMenu();
  });
  const auto cancel = [this](bool isDown) {
    if (isDown && _pause == Pause::Wanted) _pause = Pause::Off;
  };
  App::Get<Keyboard>().Pressed.Listen(this, [cancel](const KeyPress& key) { cancel(key.Down); });
  App::Get<TouchRouter>().Heard.Listen(
      this, [cancel](const PointerEvent& event) { cancel(event.What == PointerEvent::Down); });
  Scene().State.Listen(this, [this](BattleState state) {
    if (state == BattleState::Play && _pause == Pause::Wanted) MenuAsked.Raise();
    EndQuestion();
  });
}

InGameScene& FightPause::Scene() const { return static_cast<InGameScene&>(*Parent()); }

// Between two rounds the fight cannot be paused. The menu opens as soon as the next one begins.
void FightPause::AskForMenu() {
  if (IsOn()) return;
  if (Scene().State.Get() == BattleState::Play) return MenuAsked.Raise();
  if (_pause == Pause::Off) _pause = Pause::Wanted;
}

void FightPause::Set(bool on) {
  if (_pause == Pause::NotAllowed || _pause == Pause::Stopped) return;
  _pause = on ? Pause::On : Pause::Off;
  if (on) Began.Raise();
}

void FightPause::Stop() {
  _pause = Pause::Stopped;
  EndQuestion();
}

// False once the server is told how the fight has ended: when it is decided, and an online match after its end.
bool FightPause::CanBeLost() const {
  const BattleToFight& fight = Scene().Given(SceneNames::InGame);
  if (!fight.Quest && !fight.Match) return false;  // a lesson, or a trial of a skill
  const bool isOnline = fight.Match && fight.Match->PvpBattleType == MiscEnums::PvpBattleType::Online;
  const BattleState state = Scene().State;
  return _pause != Pause::Stopped && state != BattleState::End && (isOnline || state != BattleState::Conclusion);
}

Task<bool> FightPause::Ask(std::string question, std::string ok, std::string cancel) {
  const bool isFirst = !IsOn();  // else a menu is open below the question
  if (isFirst) Set(true);
  std::optional<ClearMask> goesOn;
  if (!IsOn()) goesOn.emplace();
  const bool isSure = co_await ::Ask("バトル中", question, ok, cancel);
  if (isFirst) Set(false);
  co_return isSure;
}

// A second attempt to close the window, while the question is open, closes it.
Task<> FightPause::Close() {
  if (co_await Ask("いま終了すると、このバトルには戻れません。", "終了", "バトルに戻る")) App::Current().Quit();
}

void FightPause::EndQuestion() {
  if (_closing.Running() && !CanBeLost()) App::Get<PopupManager>().CloseAndDestroyAllPopup();
}
