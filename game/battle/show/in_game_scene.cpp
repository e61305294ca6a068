#include "game/battle/show/in_game_scene.h"

#include <algorithm>

#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/battle/fight/other_side.h"
#include "game/battle/show/modes/in_game_pvp_controller.h"
#include "game/battle/show/modes/in_game_quest_controller.h"
#include "game/battle/show/modes/local_pvp_controller.h"
#include "game/battle/show/modes/skill_trial.h"
#include "game/battle/show/modes/tutorial_in_game_controller.h"
#include "game/core/constants.h"
#include "game/gui/screen_facts.h"
#include "game/home/background_manager.h"
#include "game/master/battle_rows.h"

namespace {

constexpr double HintSeconds = 3.5;
constexpr float WinSeconds = 3, LoseSeconds = 2.5f;  // that belong to the fanfare
constexpr int GuardDurationKey = 15;                 // in sixtieths of a second

}  // namespace

void InGameScene::Created() {
  skills.Join(arena);
  hud.Hide();  // until the opening lets it come
  words.Join(bands);
  hud.skillButton.Click().OnClick([this] { Push(CmdType::Skill); });
  hud.overdriveButton.Click().OnClick([this] { Push(CmdType::Overdrive); });
  hud.pauseButton.OnClick([this] { pause.AskForMenu(); });
  App::Get<Keyboard>().Pressed.Listen(this, [this](const KeyPress& press) { HearKey(press); });
  App::Get<TouchRouter>().Heard.Listen(this, [this](const PointerEvent& event) {
    if (event.What != PointerEvent::Down) return;
    if (event.Pointer > 0) hud.ShowKeys(false);  // a finger; 0 is the mouse
    _isTouched = true;
  });
}

InGameScene& BattleMode::Scene() const { return static_cast<InGameScene&>(*Parent()); }

Task<> InGameScene::Initialize() {
  App::Get<SoundManager>().StopBgm();               // each round has its own
  App::Get<BackgroundManager>().SetBackground("");  // the stage hides it
  co_await AddMode().Initialize();
}

BattleMode& InGameScene::AddMode() {
  const BattleToFight& fight = Given(SceneNames::InGame);
  if (fight.IsLesson) return Add<TutorialInGameController>();
  if (fight.Attack != 0) return Add<SkillTrial>();
  if (!fight.Match) return Add<InGameQuestController>();
  if (fight.Match->PvpBattleType == MiscEnums::PvpBattleType::Online) return Add<InGamePvpController>();
  return Add<LocalPvpController>();
}

// Going back opens the pause menu. After the fight, leaving would skip its result and the offer to continue.
bool InGameScene::BackScene() {
  if (Given(SceneNames::InGame).Attack != 0) return false;  // a trial is left at once
  if (State.Get() != BattleState::End) pause.AskForMenu();
  return true;
}

void InGameScene::Prepare(BuiltBattle battle, bool isRight) {
  _looks = battle.Looks;
  words.Prepare(_looks);
  arena.Load(std::move(battle.Looks));
  _battle.emplace(isRight ? FromOtherSide(*battle.Start) : battle.Start);
  if (isRight) TurnRound(*_battle, _turned = battle.Start);
  _before = _battle->Fighters;
  const BattleConfigModel* guard = BattleConfigMap.Find(GuardDurationKey);
  leftArea.PressLimitTime = guard ? float(guard->Value) / 60 : 0;
  leftArea.PressedThreshold = 0.04f;  // a guard must come in time
}

void InGameScene::SetWatched(bool isWatched) {
  hud.SetActiveAutoBattle(isWatched);
  hud.autoButton.Show(isWatched);
  if (isWatched) hud.SetWatched(), finale.SetWatched();
}

void InGameScene::Restore(const Battle& battle) {
  _battle = battle;
  _before = battle.Fighters;
  _battle->Events.clear();
  for (const std::int8_t side : {0, 1}) {
    const Fighter& fighter = battle.Fighters[std::size_t(side)];
    _battle->Events.push_back({.What = Event::Entered, .Side = side, .Id = fighter.Member});
    if (fighter.Bursting) _battle->Events.push_back({.What = Event::Boosted, .Side = side});
  }
  arena.Clear();
  arena.AfterStep(*_battle);
  State = battle.State;
}

void InGameScene::Frame(float seconds) {
  if (!_battle || !_source) return;
  // The finishing blow is slow, but while input is missing, it is asked for as often as ever.
  if (!pause.IsOn()) _due += seconds * StepsASecond * (_waits ? 1 : Tempo(*_battle));
  for (; !pause.IsOn() && _due >= 1; --_due) {
    const std::optional<Input> input = _source(*_battle);
    _waits = !input;
    if (_waits) {
      _due = 0;  // asks again a step later
      break;
    }
    _before = _battle->Fighters;
    Advance(*input);
    arena.AfterStep(*_battle);
    _voices.AfterStep(*_battle, _looks);
    overdrive.AfterStep(*_battle, arena);
    skills.AfterStep(*_battle, arena);
    words.AfterStep(*_battle, _looks);
    for (const Event& event : _battle->Events) {
      finale.Hear(event);
      if (event.What == Event::Concludes) _fanfare = PlayFanfare();
    }
    State = _battle->State;
  }
  if (_battle->Step == 0) return;
  const bool stands = pause.IsOn() || _waits;
  arena.SetTimeScale(stands ? 0 : Tempo(*_battle));
  hud.SetTimeScale(pause.IsOn() ? 0 : 1);
  bands.SetTimeScale(stands ? 0 : 1);
  Show(_due);
}

void InGameScene::Advance(Input input) {
  if (!_turned) return Step(*_battle, input);
  std::swap(input.Commands[0], input.Commands[1]);
  TurnRound(*_battle, _turned);
  Step(*_battle, input);
  TurnRound(*_battle, _turned);
}

void InGameScene::Show(float part) {
  arena.Place(_before, *_battle, part);
  skills.Update(*_battle, part, arena);
  opening.Update(*_battle, part, arena, words);
  overdrive.Update(*_battle, part, arena);  // gives the stage back before the last blow takes it
  finale.Update(*_battle, part, arena);
  hud.Node::Show(opening.HudShare() > 0 && !finale.HidesHud() && !overdrive.Plays());
  hud.Come(opening.HudShare());
  hud.Press(leftArea.IsPressed(), rightArea.IsPressed());
  hud.Update(*_battle, _looks);
  hud.KeepClearOf(arena.Camera().ToScreen({Box().W, Box().H})(arena.Chest(0) - Point{85, 0}).X);
  words.MakeRoom(*_battle, skills, arena.Numbers(), hud);
  cutIn.Update(*_battle, _looks, part);
}

// Keys for both hands, with the same effect as touches.
void InGameScene::HearKey(const KeyPress& press) {
  struct Key {
    std::string_view Names[2];
    TapArea* Area;
    CmdType Command;
  };
  if (press.Down && press.Key == "F3") return debug.Show(!debug.IsShown() && _battle && IsMatch(_battle->Start->Rules));
  const Key keys[] = {{{"S", "Down"}, &leftArea, {}},
                      {{"J", "Space"}, &rightArea, {}},
                      {{"A", "Left"}, nullptr, CmdType::FlickLeft},
                      {{"D", "Right"}, nullptr, CmdType::FlickRight},
                      {{"K", "Up"}, nullptr, CmdType::Skill},
                      {{"L", "Left Shift"}, nullptr, CmdType::Overdrive},
                      {{"O", "Tab"}, nullptr, CmdType::None}};
  const auto key = std::ranges::find_if(
      keys, [&](const Key& one) { return std::ranges::find(one.Names, press.Key) != std::end(one.Names); });
  if (key == std::end(keys) || (press.Down && (pause.IsOn() || !_source))) return;
  if (key->Area) key->Area->Push(press.Down);  // held from before the fight, it counts from its beginning
  if (!press.Down || hud.controls.Motion.Alpha == 0) return;  // a key does what its button would
  hud.ShowKeys(true);
  if (key->Area) return;
  if (key->Command == CmdType::None) return hud.autoButton.Push();
  if (key->Command == CmdType::Skill || key->Command == CmdType::Overdrive) return Push(key->Command);
  _hands.Flick(key->Command);
}

void InGameScene::Push(CmdType button) {
  if (_battle) _hands.Push(*_battle, button);
}

CmdType InGameScene::Touch() { return _hands.Next(*_battle, leftArea, rightArea); }

// After a loss the hint stays until a touch, or for a few seconds.
Task<> InGameScene::Leaves() {
  co_await State.Is(BattleState::End);
  if (_battle->Results[0] == BattleResultStatus::Win) co_return;
  _isTouched = false;
  const double until = App::Current().Now() + HintSeconds;
  co_await Until([this, until] { return _isTouched || App::Current().Now() > until; });
}

void InGameScene::CloseCurtain() {
  _source = {};
  App::Get<SoundManager>().StopBgm();  // the music of the result has begun if the server was slow
  for (Node* part : Children()) part->Show(part == &opening);
  opening.Close();
}

// Plays the fanfare, then the music of the result, unless the player has continued the fight or a story covers it.
Task<> InGameScene::PlayFanfare() {
  auto& sound = App::Get<SoundManager>();
  const bool won = _battle->Results[0] == BattleResultStatus::Win;
  sound.StopBgm();
  sound.PlaySe(won ? BattleSeType::WIN : BattleSeType::LOSE);
  co_await Seconds(won ? WinSeconds : LoseSeconds);
  if (IsDecided(*_battle) && _source) sound.PlayBgm(std::string(won ? BGM_WIN : BGM_LOSE));
}

extern constexpr ScreenFacts InGameScreen{.Name = SceneNames::InGame,
                                          .Make = &MakeScreen<InGameScene>,
                                          .Stacks = Stacking::Battle,
                                          .Menus = KeepsBattleMenu,
                                          .Music = SameMusic,
                                          .KeepsBackground = true,
                                          .Header = false};
