// The battle screen of all modes: steps the battle, draws it, and turns touches and keys into commands.
#pragma once
#include "game/battle/battle_screen.h"
#include "game/battle/show/arena_view.h"
#include "game/battle/show/battle_voices.h"
#include "game/battle/show/cut_in_view.h"
#include "game/battle/show/fight_pause.h"
#include "game/battle/show/fight_words.h"
#include "game/battle/show/finale_view.h"
#include "game/battle/show/opening_view.h"
#include "game/battle/show/player_hands.h"
#include "game/battle/show/pvp_debug_ui.h"
#include "game/battle/show/staging/overdrive_view.h"
#include "game/gui/notify_tween.h"
#include "game/gui/scene_view.h"

class BattleMode;

class InGameScene : public BaseSceneView {
  PARTS(ArenaView, arena)
  PARTS(InGamePvpUI, hud)
  PARTS(CutInView, cutIn)
  PARTS(OpeningView, opening)
  PARTS(FinaleView, finale)
  PARTS(OverdriveView, overdrive)
  PARTS(SkillView, skills)
  PARTS(FightBands, bands)
  PARTS(FightWords, words)
  PARTS(FightPause, pause)
  PARTS(PvpDebugUI, debug)

 public:
  // Returns the input of the next step, or nothing to pause the battle until the input is there.
  using Source = std::function<std::optional<Input>(const Battle&)>;

  Task<> Initialize() override;
  bool BackScene() override;

  // Team 0 is the player's. With isRight it is side 1 of the battle that both machines of a match run. The player still
  // sees it on the left, and the source gets and returns everything from the player's view.
  void Prepare(BuiltBattle battle, bool isRight = false);
  void Begin(Source source) { _source = std::move(source); }
  void SetWatched(bool isWatched);  // a match in which the player only looks on, or fights by hand
  void Hurry() { ++_due; }          // one more step at once
  CmdType Touch();                  // the player's command of this step
  Task<> Leaves();                  // when it is over, and a hint has been read
  void CloseCurtain();              // for good
  const Battle& Now() const { return *_battle; }
  Battle& Edit() { return *_battle; }  // for tools and tests only
  void Restore(const Battle& battle);  // the same fighters, as they stood then
  FightPause& Pause() { return pause; }
  ArenaStage& Stage() { return arena.Stage(); }
  InGamePvpUI& Hud() { return hud; }
  PvpDebugUI& DebugUI() { return debug; }
  FinaleView& Finale() { return finale; }

  Value<BattleState> State{BattleState::Start};
  PARTS(TapArea, leftArea, rightArea)

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  BattleMode& AddMode();
  void Advance(Input input);
  void Show(float part);
  Task<> PlayFanfare();
  void HearKey(const KeyPress& press);
  void Push(CmdType button);
  std::optional<Battle> _battle;               // as the player sees it
  std::shared_ptr<const BattleStart> _turned;  // with which it runs, when that is the other way round
  std::array<Fighter, 2> _before;              // drawn between these and the present ones
  BattleLooks _looks;
  BattleVoices _voices;
  TaskSlot _fanfare;
  NoticeBreak _noNotices;  // its result can show them
  Source _source;
  float _due = 0;           // steps to come, and the part of one that is over
  bool _waits = false;      // for input
  bool _isTouched = false;  // since its end
  PlayerHands _hands;
};
