// Fights on the battle screen, with a scripted player.
#include <gtest/gtest.h>

#include "engine/media/sound.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/touch_router.h"
#include "game/battle/fight/ai.h"
#include "game/battle/show/in_game_scene.h"
#include "game/battle/show/staging/staging_page.h"
#include "game/core/scene_names.h"
#include "game/flow/scene_manager.h"
#include "game/master/quest_rows.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "tests/flow/client.h"

namespace {

// A client at the home screen.
class QuestBattle : public testing::Test {
 protected:
  QuestBattle() {
    _client.Server->SetDate("20260401190000");  // a Wednesday without campaigns
    _client.ToHome();
  }

  Formation Team(int episode) {
    Formation team{.QuestEpisodeId = episode};
    const UserModel& user = _client.The<UserManager>().GetUser();
    for (const auto& card : user.MembersOf(*user.Decks.front())) team.Characters.push_back({card.get()});
    return team;
  }
  void Start() {
    {
      App::Scope scope(_client.Game);
      Go(SceneNames::InGame);
    }
    _by.Tap("skipButton").WaitGone("AdventureView");
  }
  // Starts a fight in which only this move is used.
  void StartTrial(int move) {
    {
      App::Scope scope(_client.Game);
      Go(SceneNames::InGame({.Attack = move}));
    }
    _by.Wait("WAVE 1/1");
  }
  void Press(const char* key, bool down = true) {
    App::Scope scope(_client.Game);
    App::Get<Keyboard>().Hear(KeyPress{key, down});
  }
  InGameScene& Scene() { return static_cast<InGameScene&>(*_client.The<GameSceneManager>().CurrentScene()); }

  Client _client;
  Player& _by = _client.By;
};

// In every wave of the game, each attack has its data, and the doll's move has as many hits as the data say.
TEST_F(QuestBattle, EveryEpisodeCanBeFought) {
  App::Scope scope(_client.Game);
  for (const QuestEpModel& episode : QuestEpisodeMap) {
    const BuiltBattle battle = BuildQuestBattle(Team(episode.QuestEpId));
    ASSERT_EQ(battle.Start->Teams[0].size(), 3u) << "two of the five only strengthen the others";
    ASSERT_FALSE(battle.Start->Teams[1].empty()) << episode.QuestEpId;
    EXPECT_EQ(battle.Looks.Backgrounds.size(), battle.Start->Teams[1].size());
    for (std::size_t side : {0, 1}) {
      for (std::size_t i = 0; i < battle.Start->Teams[side].size(); ++i) {
        const FighterData& data = battle.Start->Teams[side][i];
        const FighterLook& look = battle.Looks.Teams[side][i];
        EXPECT_GE(data.Attacks.size(), 10u) << look.Who.Name;
        ASSERT_EQ(data.Attacks.size(), look.Attacks.size());
        for (const AttackData& attack : data.Attacks) {
          if (attack.Type == AttackType::Guard || attack.Type == AttackType::BackStep) continue;
          const auto hits = std::ranges::count(attack.Cues, MoveCue::Hit, &MoveCue::What);
          const auto shots = std::ranges::count(attack.Cues, MoveCue::Shot, &MoveCue::What);
          EXPECT_TRUE(hits == attack.Hits || shots == 1 || shots == attack.Hits)
              << look.Who.Name << " " << int(attack.Type);
          EXPECT_GT(attack.Damage, 100);
          for (const MoveCue& cue : attack.Cues) EXPECT_LT(cue.At, attack.Length);
        }
      }
    }
  }
}

TEST_F(QuestBattle, BringsWhatItsEpisodePromises) {
  Start();
  _by.Wait("WAVE 1/1").Tap("autoButton");
  _by.Patience = 240;  // the time limit ends the fight at the latest
  _by.Tap("AdventureView.skipButton").Wait("InGameResultView");
  App::Scope scope(_client.Game);
  const QuestEpModel& episode = QuestEpisodeMap.OrFirst(1001);
  const UserInfoModel& info = *_client.The<UserManager>().GetUser().Info;
  EXPECT_EQ(info.Exp(), episode.PlayerExp);
  EXPECT_EQ(info.Gold(), 5000 + episode.Gold);
  EXPECT_EQ(info.FreeGem(), _client.Account().Info.FreeGem());
  EXPECT_GE(info.FreeGem(), 60) << "ten for the first win";
  EXPECT_EQ(info.UserCreditSet->Copy().Unused, 4);
  EXPECT_EQ(App::Get<NoticeManager>().Missions.Get(), 1) << "the login; the day asks for two quests";
}

TEST_F(QuestBattle, AGuardIsHeldWhileTheOtherHandStrikes) {
  Start();
  _by.Rest = 0;  // a fight does not wait for the player
  _by.Wait("WAVE 1/1");
  const auto shows = [&](std::string_view move) {
    return _client.Game.StepUntil([&] { return _by.Read("arena.left") == move; }, 1);
  };
  Press("S");  // pressed before the fight begins
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  EXPECT_TRUE(shows("guard"));
  Press("J"), Press("J", false);
  EXPECT_TRUE(shows("attack1") || shows("step")) << "a tap out of reach steps forward";
  EXPECT_TRUE(shows("guard")) << "the key is still held";
}

TEST_F(QuestBattle, OfTwoHandsThatHoldOnTheLastOneIsObeyed) {
  StartTrial(5040);
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  Press("F3");  // switches off the opponent
  const auto comes = [&](ActionState action, float patience) {
    return _client.Game.StepUntil([&] { return Scene().Now().Fighters[0].Action == action; }, patience);
  };
  Press("J");
  ASSERT_TRUE(comes(ActionState::ChargeAttack, 1));
  Press("S");
  ASSERT_TRUE(comes(ActionState::Guard, 1)) << "and charges no more";
  Press("J", false);
  EXPECT_FALSE(comes(ActionState::Wait, 0.2f)) << "the guard stays";
  Press("J");
  EXPECT_TRUE(comes(ActionState::Charge, 0.5f));
}

// Otherwise it would be drawn again for this window when the scene begins, without sky and floor until then.
TEST_F(QuestBattle, TheStageOfAnOverdriveIsMadeForThisWindow) {
  StartTrial(7040);
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  Press("F3");  // the overdrive begins only when the player asks for it
  Scene().Edit().Fighters[0].Burst = DataOf(Scene().Now(), 0).BurstMax;
  Press("L");
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().Now().Fighters[0].Bursting; }));
  const Node& overdrive = **std::ranges::find(Scene().Children(), "overdrive", &Node::Name);
  EXPECT_EQ(overdrive.Children().front()->Box(), Scene().Box());
}

TEST_F(QuestBattle, TouchesMoveTheFighter) {
  Start();
  _by.Rest = 0;
  _by.Wait("WAVE 1/1");
  const auto shows = [&](const char* move) {
    return _client.Game.StepUntil([&] { return _by.Read("arena.left") == move; }, 1);
  };
  _by.Wait("はじめ！").Drag("rightArea", {90, 0}, 0.1f);
  ASSERT_EQ(Scene().State.Get(), BattleState::Start);
  EXPECT_TRUE(shows("step"));
  ASSERT_TRUE(shows("wait"));
  _by.Tap("rightArea");
  EXPECT_TRUE(shows("attack1"));
  ASSERT_TRUE(shows("wait"));
  _by.Drag("leftArea", {-90, 0}, 0.1f);
  EXPECT_TRUE(shows("back"));
  ASSERT_TRUE(shows("wait"));
  _by.Drag("rightArea", {90, 0}, 0.1f);
  EXPECT_TRUE(shows("step"));
  _by.Tap("autoButton").Tap("skillButton");
  EXPECT_TRUE(_client.Game.StepUntil([&] { return Scene().Now().Fighters[0].Recast > 0; }, 0.7f))
      << "who lets the computer play still calls the skill";
}

// A finger that rests before it flicks begins a guard.
TEST_F(QuestBattle, AFlickEndsTheGuardBeforeIt) {
  Start();
  _by.Rest = 0;
  const auto shows = [&](const char* move) {
    return _client.Game.StepUntil([&] { return _by.Read("arena.left") == move; }, 1);
  };
  const auto touch = [&](PointerEvent::Kind what, float x) {
    App::Scope scope(_client.Game);
    App::Get<TouchRouter>().Hear({what, {x, 400}});
  };
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  for (const auto& [to, move] : {std::pair(400.0f, "step"), std::pair(200.0f, "back")}) {
    touch(PointerEvent::Down, 300);
    ASSERT_TRUE(shows("guard"));
    touch(PointerEvent::Move, to);
    EXPECT_TRUE(shows(move));
    touch(PointerEvent::Up, to);
    ASSERT_TRUE(shows("wait"));
  }
  Press("S");  // with one hand, and the dash with the other
  ASSERT_TRUE(shows("guard"));
  Press("D");
  EXPECT_TRUE(shows("step"));
}

// The lesson comes once, and not while the computer plays.
TEST_F(QuestBattle, AGuardTeachesTheHeavyAttack) {
  Start();
  _by.Rest = 0;
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  const auto meetGuard = [&] {
    for (int blows = 0; blows < 2; ++blows) {
      Scene().Edit().Events.push_back({.What = Event::Guarded, .Side = 1});
      _client.Game.Step(App::FrameByHand);
    }
  };
  _by.Tap("autoButton");
  meetGuard();
  EXPECT_FALSE(_by.Sees("TutorialView"));
  _by.Tap("autoButton");
  Scene().Edit().Fighters[1].X = Scene().Now().Fighters[0].X + 1.5f;
  meetGuard();
  ASSERT_TRUE(_by.Sees("TutorialView.opening"));
  const auto step = Scene().Now().Step;
  _by.Tap("rightArea").Sleep(1);
  EXPECT_EQ(Scene().Now().Step, step) << "the fight waits for the lesson";
  _by.Back().Wait("retireButton").Tap("closeButton").WaitGone("InGameMenuPopup");
  Press("J");
  EXPECT_TRUE(_client.Game.StepUntil([&] { return _by.Sees("ガード崩し！"); }, 2));
  Press("J", false);
  meetGuard();
  EXPECT_FALSE(_by.Sees("TutorialView"));
}

// A skill can fell the opponent through its guard. The fight must end then, not wait for a lesson.
TEST_F(QuestBattle, TheLastBlowTeachesNothingAboutGuards) {
  Start();
  const auto comes = [&](BattleState state) {
    return _client.Game.StepUntil([&] { return Scene().State.Get() == state; }, 20);
  };
  ASSERT_TRUE(comes(BattleState::Play));
  Scene().Edit().Hp[1][0] = 0;
  ASSERT_TRUE(comes(BattleState::Finish));
  for (int frames = 0; frames < 12; ++frames) {  // in slow motion a step takes several
    Scene().Edit().Events = {{.What = Event::Guarded, .Side = 1}};
    _client.Game.Step(App::FrameByHand);
  }
  EXPECT_TRUE(comes(BattleState::Conclusion));
}

// The player's first fighter falls, the next one wins, and a story follows.
TEST_F(QuestBattle, OnlyTheLastFallEndsTheFight) {
  Start();
  const auto comes = [&](BattleState state) {
    return _client.Game.StepUntil([&] { return Scene().State.Get() == state; }, 20);
  };
  const auto hasMusic = [&] {
    App::Scope scope(_client.Game);
    return App::Get<SoundDevice>().Music.IsPlaying();
  };
  const auto burns = [&] { return dynamic_cast<BattleFighter&>(*_by.Find("arena.right")).IsBoosted(); };
  ASSERT_TRUE(comes(BattleState::Play));
  Scene().Edit().Fighters[1].Burst = DataOf(Scene().Now(), 1).BurstMax;
  Scene().Edit().Fighters[1].Bursting = true;
  Scene().Edit().Hp[0][0] = 0;
  ASSERT_TRUE(comes(BattleState::Finish));
  _by.Sleep(1);
  EXPECT_EQ(_by.Read("finale"), "ダウン！");
  EXPECT_TRUE(hasMusic());
  EXPECT_FALSE(burns()) << "the picture of a blow has no fire";
  ASSERT_TRUE(comes(BattleState::Play));
  ASSERT_TRUE(Scene().Now().Fighters[1].Bursting);
  EXPECT_TRUE(burns());
  Scene().Edit().Hp[1][0] = 0;
  ASSERT_TRUE(comes(BattleState::Finish));
  _by.Sleep(1);
  EXPECT_EQ(_by.Read("finale"), "決着！");
  EXPECT_FALSE(hasMusic());
  _client.Server->Mishaps["battle/end"] = {.Delay = 4, .Times = 1};  // meanwhile the result's music begins
  _by.Rest = 0;
  _by.Wait("AdventureView").Sleep(0.1f);
  EXPECT_FALSE(_client.Game.StepUntil(hasMusic, 3)) << "the story begins in silence";
  _by.Tap("AdventureView.skipButton").Wait("InGameResultView");
  EXPECT_TRUE(_client.Game.StepUntil(hasMusic, 3));
}

// The pause can begin right after the blow that would begin the lesson.
TEST_F(QuestBattle, GivingUpEndsTheFightWithoutALesson) {
  Start();
  _by.Rest = 0;
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  const auto guard = [&] { Scene().Edit().Events.push_back({.What = Event::Guarded, .Side = 1}); };
  guard();
  _client.Game.Step(App::FrameByHand);
  _by.Tap("pauseButton").Wait("retireButton");
  guard();
  _by.Tap("retireButton").Tap("ConfirmPopup.okButton");
  EXPECT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Conclusion; }, 5));
}

TEST_F(QuestBattle, StandsWhileItIsPausedAndEndsWhenThePlayerRetires) {
  Start();
  _by.Wait("WAVE 1/1");
  const auto hear = [&](KeyEvent::Kind what) {
    const App::Scope scope(_client.Game);
    App::Get<Keyboard>().Hear(KeyEvent{what});
  };
  hear(KeyEvent::Away);  // happens before the fight begins
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  _by.Wait("retireButton").Tap("closeButton").WaitGone("InGameMenuPopup");
  _by.Tap("pauseButton").Wait("retireButton");
  const int step = Scene().Now().Step;
  _by.Sleep(1);
  EXPECT_EQ(Scene().Now().Step, step);
  _by.Tap("closeButton").WaitGone("InGameMenuPopup");
  EXPECT_GT(Scene().Now().Step, step);
  hear(KeyEvent::Away);
  _by.Wait("InGameMenuPopup").Tap("closeButton").WaitGone("InGameMenuPopup");
  const int paused = [&] {
    _by.Back().Tap("retireButton").Tap("ConfirmPopup.closeButton").WaitGone("ConfirmPopup");
    return Scene().Now().Step;
  }();
  _by.Wait("InGameMenuPopup");
  EXPECT_EQ(Scene().Now().Step, paused) << "a no leads back to the menu";
  _by.Tap("retireButton").Tap("ConfirmPopup.okButton");
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Conclusion; }));
  EXPECT_EQ(Scene().Now().Results[0], BattleResultStatus::Lose);
  _by.Wait("QuestEpisodeView");
}

TEST_F(QuestBattle, APauseAskedForTooEarlyComesWithTheFight) {
  Start();
  _by.Back();
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Play; }));
  _by.Wait("retireButton");
}

TEST_F(QuestBattle, ATrialFightCanBeTakenBack) {
  StartTrial(5040);
  _by.Sleep(2.5f);
  Press("F3");
  _by.Tap("save").Tap("win");
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::End; }));
  EXPECT_EQ(Scene().Now().Results[0], BattleResultStatus::Win);
  _by.Tap("restore");
  EXPECT_EQ(Scene().State.Get(), BattleState::Play);
}

// Before the fight and during a dash, the fighter cannot follow a command, and burst mode must not interrupt its skill.
TEST_F(QuestBattle, APushedButtonWaitsForItsFighter) {
  _by.Rest = 0;
  StartTrial(5040);
  ASSERT_EQ(Scene().State.Get(), BattleState::Start);
  Press("F3"), Press("K");
  const Fighter& me = Scene().Edit().Fighters[0];
  ASSERT_TRUE(_client.Game.StepUntil([&] { return me.Recast > 0; }, 3)) << "the skill opens the fight";
  ASSERT_TRUE(_client.Game.StepUntil([&] { return me.Recast == 0; }));
  Scene().Edit().Fighters[0].X = -9;
  Scene().Edit().Fighters[0].Burst = DataOf(Scene().Now(), 0).BurstMax;
  Press("D");
  ASSERT_TRUE(_client.Game.StepUntil([&] { return me.Action == ActionState::Step; }));
  Press("K");
  ASSERT_TRUE(_client.Game.StepUntil([&] { return me.Recast > 0; }, 1)) << "the skill follows the dash";
  const std::size_t blows = DataOf(Scene().Now(), 0).Attacks[std::size_t(me.Attack)].Cues.size();
  for (const char* key : {"L", "K", "A"}) Press(key);  // commands that are impossible do not replace the waiting one
  std::size_t struck = 0;
  ASSERT_TRUE(_client.Game.StepUntil([&] {
    if (me.Motion == Motion::Attack) struck = std::size_t(me.NextCue);
    return me.Motion == Motion::Burst;
  }));
  EXPECT_EQ(struck, blows);
  Press("L");  // second of two quick taps
  ASSERT_TRUE(_client.Game.StepUntil([&] { return me.Bursting; }));
  _by.Sleep(0.5f);
  EXPECT_LT(Scene().Now().Invoker, 0) << "asks for no overdrive";
}

// Whether one of the fighters uses a skill.
bool Strikes(const Battle& battle) {
  return std::ranges::any_of(std::array{0, 1}, [&](int side) {
    const Fighter& fighter = battle.Fighters[std::size_t(side)];
    return battle.State == BattleState::Play && fighter.Motion == Motion::Attack &&
           DataOf(battle, side).Attacks[std::size_t(fighter.Attack)].Type == AttackType::SkillAttack;
  });
}

// True when the last hit of a skill lands in this step. Both faces are then shown enlarged.
bool LandsSkill(const Battle& battle) {
  return std::ranges::any_of(battle.Events, [&](const Event& event) {
    return event.What == Event::Struck && event.How == Weight::Heavy &&
           DataOf(battle, 1 - event.Side).Attacks[std::size_t(event.Id)].Type == AttackType::SkillAttack;
  });
}

// Banners can begin at any moment, and replace the one before.
TEST_F(QuestBattle, OneWordAtATimeStandsOverTheFight) {
  App::Scope scope(_client.Game);
  constexpr int NearSteps = 15;
  int said = 0;
  for (const int episode : {1003, 4001, 1013, 1025}) {
    const BuiltBattle built = BuildQuestBattle(Team(episode));
    for (FighterData& fighter : built.Start->Teams[0]) fighter.GaugeScale = 4, fighter.Recast = 60;  // much happens
    InGameScene& scene = _client.Game.Root().Add<InGameScene>();
    scene.Node::Show();
    scene.Prepare(built);
    bool tells = false;  // the banner of an ability is visible; the player's skill then interrupts it
    int landed = -NearSteps;
    scene.Begin([&tells, left = AIController(0, 1), right = AIController(1, 2)](const Battle& now) mutable {
      return std::optional(Input{{tells ? CmdType::Skill : left.Next(now), right.Next(now)}});
    });
    for (int frame = 0; frame < 30 * 400 && scene.State.Get() != BattleState::End; ++frame) {
      _client.Game.Step(1 / 30.f);
      if (scene.State.Get() == BattleState::Start) continue;  // the start has a fixed order
      std::string words;
      int count = 0;
      for (const char* part : {"InGameScene.banner", "InGameScene.playerSkillCutIn", "InGameScene.enemySkillCutIn",
                               "InGameScene.overdrive", "InGameScene.finale"}) {
        const Node* node = _by.Find(part);
        const bool speaks =
            node && (std::string_view(part).ends_with("overdrive") ? scene.Now().Invoker >= 0 : !node->Reads().empty());
        if (speaks) ++count, words += node->Reads() + " ";
      }
      tells = false;
      if (LandsSkill(scene.Now())) landed = scene.Now().Step;
      for (const char* part : {"InGameScene.playerAbilityCutIn", "InGameScene.enemyAbilityCutIn"}) {
        const Node* node = _by.Find(part);
        if (!node || node->Reads().empty()) continue;
        tells = true;
        const bool isNear = scene.Now().Step < landed + NearSteps;
        if (count > 0 || isNear || Strikes(scene.Now())) ADD_FAILURE() << words << node->Reads() << " in " << episode;
      }
      const Node* skill = _by.Find("InGameScene.playerSkillCutIn");
      const Node* others = _by.Find("enemyHpGauge.icons[0]");  // the skill's name would cover these icons
      if (skill && !skill->Reads().empty()) {
        ASSERT_TRUE(!others || others->Motion.Alpha == 0) << words;
      }
      said += count;
      ASSERT_LE(count, 1) << words << "at step " << scene.Now().Step << " of " << episode;
    }
    scene.Destroy();
    _client.Game.Step(1 / 30.f);
  }
  EXPECT_GT(said, 500);
}

// Neither the player's next fighter nor continuing after a defeat repeats the announcement.
TEST_F(QuestBattle, ABossIsAnnouncedOnce) {
  App::Scope scope(_client.Game);
  const BuiltBattle built = BuildQuestBattle(Team(1003));
  built.Start->Teams[1][0].MaxHp = 1;
  built.Start->Teams[1][1].Attack = 100000;
  InGameScene& scene = _client.Game.Root().Add<InGameScene>();
  scene.Node::Show();
  scene.Prepare(built);
  int announced = 0;
  Order order = Order::None;
  scene.Begin([&, left = AIController(0, 1), right = AIController(1, 2), before = false](const Battle& now) mutable {
    const bool isShown = _by.Find("InGameScene.cutIn") != nullptr;
    announced += isShown && !std::exchange(before, isShown);
    before = isShown;
    const CmdType mine = now.Round == 0 ? left.Next(now) : CmdType::None;  // then the boss wins easily
    return std::optional(Input{{mine, right.Next(now)}, std::exchange(order, Order::None)});
  });
  const auto isOver = [&] { return scene.State.Get() == BattleState::End; };
  ASSERT_TRUE(_client.Game.StepUntil(isOver, 400));
  order = Order::Continue;
  ASSERT_TRUE(_client.Game.StepUntil([&] { return !isOver(); }));
  ASSERT_TRUE(_client.Game.StepUntil(isOver, 400));
  EXPECT_EQ(scene.Now().Tally.Downs, 6);
  EXPECT_EQ(announced, 1);
  scene.Destroy();
}

// The overdrive's scene must end before this moment begins.
TEST_F(QuestBattle, TheLastBlowStandsInTheMiddleAfterAnOverdrive) {
  StartTrial(7060);
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().Now().Invoker == 0; }));
  Scene().Edit().Hp[1][0] = 0;
  ASSERT_TRUE(_client.Game.StepUntil([&] { return Scene().State.Get() == BattleState::Finish; }));
  _by.Sleep(0.5f);
  EXPECT_NEAR(_by.Find("arena.right")->Motion.Offset.X, 500, 60);
}

// A skill reaches across the whole stage, and its last hit is shown enlarged.
TEST_F(QuestBattle, BothAreSeenWhenABlowLandsFromAfar) {
  App::Scope scope(_client.Game);
  InGameScene& scene = _client.Game.Root().Add<InGameScene>();
  scene.Node::Show();
  scene.Prepare(BuildQuestBattle(Team(1001)));
  CmdType command = CmdType::None;
  scene.Begin([&](const Battle&) { return std::optional(Input{{std::exchange(command, CmdType::None)}}); });
  ASSERT_TRUE(_client.Game.StepUntil([&] { return scene.State.Get() == BattleState::Play; }));
  scene.Edit().Fighters[0].X = -5, scene.Edit().Fighters[1].X = 5;
  _by.Sleep(2);
  command = CmdType::Skill;
  for (int frame = 0; frame < 60; ++frame) {
    _client.Game.Step(1 / 30.f);
    for (const char* fighter : {"arena.left", "arena.right"}) {
      const float x = _by.Find(fighter)->Motion.Offset.X;
      ASSERT_TRUE(x > 60 && x < 1274) << fighter << " stands at " << x << " in frame " << frame;
    }
  }
  EXPECT_LT(HpShareOf(scene.Now(), 1), 1);
  scene.Destroy();
}

TEST_F(QuestBattle, AnOpponentWhoLooksTheSameIsMarked) {
  App::Scope scope(_client.Game);
  for (const bool isSame : {false, true}) {
    BuiltBattle built = BuildQuestBattle(Team(1001));
    if (isSame) built.Looks.Teams[1][0].Who.AppearanceId = built.Looks.Teams[0][0].Who.AppearanceId;
    InGameScene& scene = _client.Game.Root().Add<InGameScene>();
    scene.Node::Show();
    scene.Prepare(std::move(built));
    scene.Begin([](const Battle&) { return std::optional(Input()); });
    ASSERT_TRUE(_client.Game.StepUntil([&] { return scene.State.Get() == BattleState::Play; }));
    const auto rim = [&](const char* side) { return dynamic_cast<BattleFighter&>(*_by.Find(side)).Bearing.Rim; };
    EXPECT_EQ(rim("arena.left") != rim("arena.right"), isSame);
    scene.Destroy();
    _client.Game.Step(1 / 30.f);
  }
}

// The frame rate only affects the picture, not the fight.
TEST_F(QuestBattle, IsTheSameAtEveryFrameRate) {
  App::Scope scope(_client.Game);
  const BuiltBattle built = BuildQuestBattle(Team(1003));
  Battle battle(built.Start);
  std::vector<Input> recording;
  for (AIController left(0, 1), right(1, 2); battle.State != BattleState::End;) {
    recording.push_back({.Commands = {left.Next(battle), right.Next(battle)}});
    Step(battle, recording.back());
  }
  for (const int rate : {30, 60, 144}) {
    InGameScene& scene = _client.Game.Root().Add<InGameScene>();
    scene.Node::Show();
    scene.Prepare(built);
    scene.Begin([&](const Battle& now) {
      const std::size_t at = std::size_t(now.Step);
      return at < recording.size() ? std::optional(recording[at]) : std::nullopt;
    });
    for (int frame = 0; frame < rate * 400 && scene.State.Get() != BattleState::End; ++frame)
      _client.Game.Step(1 / float(rate));
    EXPECT_EQ(scene.Now().Step, battle.Step) << rate;
    EXPECT_EQ(Digest(scene.Now()), Digest(battle)) << rate;
    scene.Destroy();
  }
}

}  // namespace
