#include "game/battle/show/modes/tutorial_in_game_controller.h"

#include "game/assets/sound_manager.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_make.h"
#include "game/core/constants.h"
#include "game/core/upward.h"
#include "game/gui/loading.h"
#include "game/player/name_entry.h"
#include "game/player/user_manager.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

constexpr int PlayerCardId = 10015, EnemyCardId = 30013;
constexpr int EnemyHp = 16000;  // all that is taught takes somewhat more than half of it, and the last blow the rest

TutorialViewManager& Guide() { return App::Get<TutorialViewManager>(); }

}  // namespace

Task<> TutorialInGameController::Initialize() {
  BuiltBattle battle;
  AddFighter(
      battle, 0,
      ParametersOf(CreateCharacter({.CardId = PlayerCardId, .Level = 40, .SpecialAttack = 5, .OverdriveAttack = 1})));
  AddFighter(battle, 1, ParametersOf(CreateCharacter({.CardId = EnemyCardId, .Level = 10, .SpecialAttack = 1})));
  AimAbilities(battle);
  battle.Start->Rules.Invincible = {true, false};
  battle.Start->Teams[1][0].MaxHp = EnemyHp;
  battle.Looks.Backgrounds = {"bg_ing_bt_02001"};
  battle.Looks.Music = {std::string(BGM_PVP_BATTLE)};
  co_await App::Get<SoundManager>().Download(SoundsOf(battle.Looks));
  Scene().Prepare(std::move(battle));
  Scene().Hud().pauseButton.Hide();
  Scene().Hud().autoButton.Hide();
  Scene().Hud().UnlimitedTime = 180;
  Scene().Finale().Hush();
}

// The player's touch counts only when it is the move that was just taught.
std::optional<Input> TutorialInGameController::Next(const Battle&) {
  const CmdType touched = Scene().Touch();
  if (_stands) return std::nullopt;
  Input input{.Order = std::exchange(_order, Order::None)};
  // However long the player takes, the gauge is still full then.
  if (_taught == CmdType::Overdrive && input.Order == Order::None) input.Order = Order::FillGauge;
  const bool isSlowTap = _taught == CmdType::TapRight && touched == CmdType::LongPress;  // it was meant as one
  if (_taught != CmdType::None && (touched == _taught || isSlowTap)) {
    input.Commands[0] = std::exchange(_taught, CmdType::None);
  } else if (_goesOnSteps > 0) {
    --_goesOnSteps;
    input.Commands[0] = _goesOn;
  }
  if (_enemySteps > 0) {
    --_enemySteps;
    input.Commands[1] = _enemy;
  }
  return input;
}

Task<> TutorialInGameController::Teach(int text, CmdType move, Node* at, Gesture gesture) {
  Guide().Point(text, at, gesture);
  _taught = move;
  co_await Until([this] { return _taught == CmdType::None; });
  Guide().HideNaviText();
}

void TutorialInGameController::Strike() {
  const Battle& now = Scene().Now();
  constexpr float reach = 2.5f;
  _enemy = std::abs(now.Fighters[0].X - now.Fighters[1].X) > reach ? CmdType::FlickRight : CmdType::TapRight;
  _enemySteps = 1;
}

Task<> TutorialInGameController::Play() {
  co_await Drawn();
  Scene().Begin([this](const Battle& battle) { return Next(battle); });
  co_await Scene().State.Is(BattleState::Play);
  InGamePvpUI& hud = Scene().Hud();
  Node *left = &hud.guardButton, *right = &hud.attackButton;
  co_await Guide().Say(10);
  Scene().Stage().Light(false);  // the next text is about it
  App::Get<SoundManager>().PlaySe(SeType::VIDEO);
  co_await Guide().Say(20);
  co_await Teach(30, CmdType::FlickRight, right, Gesture::SwipeRight);
  co_await Seconds(1.5f);
  co_await Teach(40, CmdType::TapRight, right, Gesture::Tap);
  co_await Seconds(1);
  co_await Teach(50, CmdType::TapRight, right, Gesture::ComboTap);
  _goesOn = CmdType::TapRight, _goesOnSteps = 40;  // the whole chain
  co_await Seconds(2);
  co_await Guide().Say(60);
  Strike();
  co_await Seconds(1.8f);

  co_await Teach(70, CmdType::PressLeft, left, Gesture::Hold);
  _goesOn = CmdType::PressLeft, _goesOnSteps = 45;
  Strike();
  co_await Seconds(2);
  co_await Teach(80, CmdType::FlickLeft, left, Gesture::SwipeLeft);
  Strike();
  co_await Seconds(1.5f);

  co_await Teach(90, CmdType::Skill, &hud.skillButton.Click(), Gesture::Tap);
  co_await Seconds(3);
  _order = Order::FillGauge;  // the next text mentions it
  co_await Until([this] { return _order == Order::None; });
  _stands = true;
  co_await Guide().Say(100);
  _stands = false;
  co_await Teach(110, CmdType::Overdrive, &hud.overdriveButton.Click(), Gesture::Tap);
  co_await Seconds(1.5f);
  _order = Order::Finisher;
  co_await Teach(120, CmdType::Overdrive, &hud.overdriveButton.Click(), Gesture::Tap);
  Scene().Stage().Light(true);  // they burn in the scene of the finishing move
  co_await Scene().State.Is(BattleState::End);
  co_await End();
}

// Saves the step, asks for a name and enters the game. If the step cannot be saved, the next start begins with this
// fight again.
Task<> TutorialInGameController::End() {
  auto& user = App::Get<UserManager>();
  if (!co_await Busy(user.RequestUpdateTutorial(TutorialConst::BattleEnd))) co_return ReturnToTitle();
  for (const int text : {130, 140}) co_await Guide().Say(text, true);
  co_await Introduce() ? EnterGame() : ReturnToTitle();
}
