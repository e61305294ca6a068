// The story as a player sees it: choose an episode and fighters, fight, collect the rewards, continue.
#include <gtest/gtest.h>

#include <set>

#include "engine/scene/closing.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/layout.h"
#include "game/battle/data/battle_manager.h"
#include "game/battle/show/in_game_scene.h"
#include "game/character/card_screens.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/flow/scene_manager.h"
#include "game/flow/script.h"
#include "game/player/credit_controller.h"
#include "game/player/item_manager.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_rules.h"
#include "game/quest/quest_screens.h"
#include "game/quest/show/quest_story_view.h"
#include "game/quest/show/quest_ways.h"
#include "server/credits.h"
#include "server/quests.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

TEST(QuestTour, CanBePlayed) {
  Client client;
  PlayScript(client.Game, ContentFolder().parent_path() / "tests/tours/7-quests.txt", "");
  App::Scope scope(client.Game);
  EXPECT_EQ(App::Get<Layouts>().Faults(), std::vector<std::string>());
}

struct QuestJourney : testing::Test {
  QuestJourney() {
    There.ToHome();
    By.Patience = 60;
  }
  const QuestRecords& Records() { return App::Get<QuestManager>().Records(); }
  BattleState State() {
    auto* scene = dynamic_cast<InGameScene*>(App::Get<GameSceneManager>().CurrentScene());
    return scene ? scene->State.Get() : BattleState::End;
  }
  void SkipScenes() {
    for (By.Sleep(0.7f); By.Sees("AdventureView"); By.Sleep(0.7f)) By.Tap("skipButton");
  }
  // Starts from the selection of fighters, where the first team is already chosen.
  void Depart() {
    By.Wait("sortieButton");
    By.Tap("sortieButton");
    if (By.Sees("CreditConfirmPopup")) By.Tap("confirmButton");
    By.Wait("InGameScene");
    SkipScenes();
  }
  // Plays automatically. Returns whether the player has won.
  bool Fight() {
    EXPECT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Play; }, 60));
    if (!_isAuto) By.Tap("autoButton");
    _isAuto = true;
    EXPECT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Conclusion; }, 1500));
    const auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
    return scene.Now().Results[0] == BattleResultStatus::Win;
  }
  // Skips the scene and the results, and returns to the episodes.
  void TakeRewards() {
    By.Sleep(3);
    SkipScenes();
    By.Wait("nextButton").Sleep(3);
    while (!By.Sees("episodeList")) {
      if (By.Sees("SecretCardPopup")) By.Back();
      if (By.Sees("nextButton")) By.Tap("nextButton");
      By.Sleep(1);
    }
    SkipScenes();
  }

  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
  bool _isAuto = false;
};

// The third mission was a different one when this player won the episode.
TEST_F(QuestJourney, AMissionThatIsNoLongerAskedForIsForgotten) {
  const QuestEpModel& episode = *EpisodesOf(101).front();
  const QuestMissionModel& asked = QuestMissionMap.OrFirst(episode.QuestMissionId);
  UserQuestEpisode record{episode.QuestEpId, 1, 1, {{asked.MissionId1}, {asked.MissionId2}, {999999}}};
  Account player{.Quests = {std::make_shared<UserQuestEpisode>(record)}};
  EXPECT_EQ(StatusOf(&record), QuestEnums::ClearStatus::Completed);
  OpenEpisodes(player);
  EXPECT_EQ(player.Quests[0]->ClearedMissions.size(), 2);
  EXPECT_EQ(StatusOf(player.Quests[0].get()), QuestEnums::ClearStatus::Cleared);
}

// The current tables have no such episode.
TEST_F(QuestJourney, AnEpisodeWithoutAFightIsRead) {
  {
    const App::Scope rules(There.Server->Rules());
    ASSERT_TRUE(Update({{"m_quest_battle", "[]"}}));
  }
  ASSERT_TRUE(Update({{"m_quest_battle", "[]"}}));
  Go(SceneNames::QuestEpisode({.Story = 101}));
  By.Wait("episodeList[0].selectButton");
  EXPECT_TRUE(By.Sees("物語のみ"));
  By.Tap("episodeList[0].selectButton").Wait("読む");
  const int before = There.Account().Info.Exp();
  By.Tap("sortieButton");
  if (By.Sees("CreditConfirmPopup")) By.Tap("confirmButton");
  By.Wait("AdventureView");
  TakeRewards();
  EXPECT_GT(There.Account().Info.Exp(), before);
  EXPECT_TRUE(IsCleared(Records(), 1001));
}

TEST_F(QuestJourney, ACampaignLeadsToItsSeries) {
  Go(SceneNames::MiscQuests({.Series = 2002}));
  By.Wait("storyList[0].selectButton");
  By.Tap("recommendButton").Wait("10位").Tap("QuestClearRankingPopup.closeButton");  // residents' cards
  By.Tap("storyList[0].selectButton").Wait("sortieButton");
}

TEST_F(QuestJourney, AnEventMayEndWhileThePlayerIsAskedForACredit) {
  There.Today("20270115235900");
  Go(SceneNames::EventQuest);
  By.Wait("seriesList[0].button").Tap("seriesList[0].button");
  By.Tap("storyList[2].selectButton").Wait("sortieButton").Tap("sortieButton");
  There.Today("20270116000001");
  By.Tap("CreditConfirmPopup.confirmButton").Wait("MessagePopup");
  EXPECT_EQ(By.Read("MessagePopup.message"), "このイベントは終了しているので参加できません。");
}

// The companion comments on the quests. An event shows when its limit starts again.
TEST_F(QuestJourney, SideQuestsTellAboutThemselves) {
  Go(SceneNames::MiscQuests);
  By.Wait("MiscQuestsView.naviChara.voiceText").Tap("seriesList[0].button").Wait("storyList[0].selectButton");
  EXPECT_EQ(By.Read("storyList[0].clearCount"), "あと3回 <size=80%>0時リセット</size>");
  EXPECT_FALSE(By.Sees("detailButton"));
  There.Account().Info.level = 20;
  UpdateUserData({.Info = UserInfoModel{.level = 20}});
  Go(SceneNames::EventQuest({.Series = 6001}));
  By.Wait("storyList[0].selectButton").Tap("detailButton").Wait("のぼりかた");
}

// The arguments of a screen belong to one visit. They are still there when the screen is loaded again, and are dropped
// when the change of screens is refused.
TEST_F(QuestJourney, ArgumentsBelongToOneVisitOfAScreen) {
  Go(SceneNames::Profile);
  Go(SceneNames::MiscQuests({.Series = 2002}));
  By.Wait("nameEditButton");
  Go(SceneNames::MiscQuests);
  By.Wait("seriesList[0].button");
  Go(SceneNames::MiscQuests({.Series = 2002}));
  By.Wait("storyList[0].selectButton");
  Reload();
  By.Sleep(2).Wait("storyList[0].selectButton");
}

// After a link there are no stories behind the episodes: going back opens the stories, and then the home screen.
TEST_F(QuestJourney, GoingBackEndsAtTheHomeScreen) {
  Go(SceneNames::QuestEpisode({.Story = 101}));
  By.Wait("episodeList").Back().Wait("storyListView").Back().Wait("MypageView");
}

TEST_F(QuestJourney, ALinkToTheScreenInFrontClosesTheMenu) {
  Go(SceneNames::QuestStory);
  By.Wait("storyListView").Tap("subMenuButton").Tap("questButton");
  By.Tap("storyQuestButton").Tap("storyListView[0].selectButton").Wait("QuestEpisodeView");
}

// Tapping only the golden button leads to the end of the first series, and opens the next one.
TEST_F(QuestJourney, TheGoldenButtonLeadsThroughTheFirstSeries) {
  By.Tap("questButton").Tap("storyQuestButton").Tap("storyListView[0].selectButton");
  int fights = 0, losses = 0;
  for (By.Wait("episodeList"); !IsCleared(Records(), 1025); By.Wait("episodeList")) {
    ASSERT_LT(++fights, 40) << "stuck after " << losses << " losses";
    By.Tap("episodeList[0].selectButton");
    Depart();
    if (Fight()) {
      TakeRewards();
    } else {
      ++losses;
      By.Tap("InGameContinuePopup.closeButton");
    }
  }
  EXPECT_EQ(By.Read("subTitle"), "座らないと通れない峠") << "the next series is open, and in front";
  By.Back().Wait("storyListView");
  EXPECT_EQ(By.Read("seriesListView.title"), "鬼火山の大宴会");
  RecordProperty("fights", fights);
  RecordProperty("losses", losses);
}

// A defeat is reported to the server at once. A credit continues the fight.
TEST_F(QuestJourney, GoesOnAfterALossForACredit) {
  GoToFormation(1001);
  Depart();
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Play; }, 60));
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Conclusion; }, 1500)) << "nobody fights";
  By.Wait("InGameContinuePopup");
  EXPECT_TRUE(There.Account().IsForfeited);
  EXPECT_FALSE(App::Get<Closing>().Attempt()) << "it would take the offer away";
  By.Tap("ConfirmPopup.closeButton").Wait("InGameContinuePopup");
  const int before = App::Get<UserManager>().GetUser().Info->UserCreditSet->Unused;
  By.Tap("continueButton").WaitGone("InGameContinuePopup");
  EXPECT_FALSE(There.Account().IsForfeited);
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->UserCreditSet->Unused, before - 1);
  EXPECT_TRUE(Fight());
  TakeRewards();
  EXPECT_TRUE(IsCleared(Records(), 1001));
}

// Who fights again or closes the game at the last result has not seen the ending yet.
TEST_F(QuestJourney, TheEndingWaitsInTheListOfEpisodes) {
  App::Get<QuestManager>().QuestEpisodes->push_back(std::make_shared<UserQuestEpisode>(UserQuestEpisode{1425, 1, 1}));
  Go(SceneNames::QuestEpisode({.Story = 143}));
  By.Wait("AdventureView").Tap("skipButton").Wait("episodeList").Back().Wait("storyListView");
  Go(SceneNames::QuestEpisode({.Story = 143}));
  By.Wait("episodeList").Sleep(1);
  EXPECT_FALSE(By.Sees("AdventureView")) << "it is told once";
}

TEST_F(QuestJourney, GoingBackAfterTheFightSkipsNothing) {
  GoToFormation(1001);
  Depart();
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Play; }, 60));
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::End; }, 1500)) << "nobody fights";
  By.Back().Wait("InGameContinuePopup").Tap("continueButton").WaitGone("InGameContinuePopup");
  There.Server->Mishaps["battle/end"] = Mishap::From("delay=12,times=1");
  ASSERT_TRUE(Fight());
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::End; }, 30));
  By.Back().Wait("AdventureView");
  TakeRewards();
}

// With any number of credits, tickets and gems, continuing costs what the window says. Only an explicit choice gives
// up.
TEST_F(QuestJourney, GoingOnCostsWhatItsWindowShows) {
  const auto in = [](int seconds) {
    return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(seconds), ServerDateFormat);
  };
  const auto back = [&](int used) { return in(used * GetCreditRecoveryTime() - 5); };
  struct Case {
    const char* Name;
    int Unused;
    bool IsInUse, HasTicket;
    std::int64_t Gems;
    int Left;
  };
  GoToFormation(1001);
  Depart();
  for (const Case& one :
       {Case{"one is in use", 3, true, false, 0, 2}, Case{"none is in use any more", 4, false, false, 0, 3},
        Case{"a ticket runs", 3, false, true, 0, 2}, Case{"the last one, with a ticket", 1, false, true, 0, 0},
        Case{"none, but gems", 0, false, false, 30, 0}, Case{"none, gems and a ticket", 0, false, true, 30, 0},
        Case{"neither, until gems are bought", 0, false, true, 0, 0}}) {
    SCOPED_TRACE(one.Name);
    const int used = UserCredit::Capacity - one.Unused - one.IsInUse;
    UserInfoModel& info = There.Account().Info;
    info.UserCreditSet = UserCredit{.Unused = one.Unused,
                                    .InUsed = one.IsInUse,
                                    .SubscriptionItemId = one.HasTicket ? ItemConst::PlaySubscription : -1,
                                    .RecoveryDate = used > 0 ? back(used) : "",
                                    .ReleaseDate = one.IsInUse ? in(1500) : "",
                                    .FinishDate = one.HasTicket ? in(6000) : ""};
    info.freeGem = one.Gems, info.paidGem = 0, info.cmCount = 0;
    const auto learn = [&] {
      UserResponse news;
      UserInfoModel& told = news.Info.emplace();
      told.UserCreditSet = info.UserCreditSet, told.freeGem = info.freeGem, told.paidGem = info.paidGem;
      told.cmCount = info.cmCount;
      UpdateUserData(news);
    };
    ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Play; }, 60));
    learn();
    ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Conclusion; }, 1500)) << "nobody fights";
    if (one.Unused == 0) {
      By.Wait("CreditAddPopup");
      EXPECT_FALSE(By.Sees("遊び放題チケット×1")) << "it does not help here";
      By.Back().Wait("ConfirmPopup").Tap("ConfirmPopup.closeButton").Wait("CreditAddPopup");
      if (one.Gems == 0) {  // opening the exchange from the shop closes all windows
        By.Tap("CreditAddPopup.listView[0].button").Wait("ShopPopup").Tap("openExchangeShopButton");
        By.Wait("ExchangeShopPopup").Back().Wait("ConfirmPopup");
        By.Tap("ConfirmPopup.closeButton").Wait("CreditAddPopup");
        info.freeGem = 30;
        learn();
        By.Settle();
      }
      By.Tap("CreditAddPopup.listView[0].button").Tap("singleButton").Wait("クレジット追加完了");
      By.Tap("MessagePopup.closeButton");
    }
    By.Wait("InGameContinuePopup");
    const UserCredit shown = CreditAfter(App::Get<CreditController>().GetCurrentUserCredit(), 1, false);
    EXPECT_EQ(shown.Unused, one.Left);
    There.Server->Mishaps["battle/continue"] = Mishap::From("http=502,times=1");
    By.Tap("continueButton").Wait("ConnectionErrorPopup").Tap("retryButton");
    By.WaitGone("InGameContinuePopup");
    const App::Scope rules(There.Server->Rules());
    const UserCredit now = CreditsNow(There.Account());
    EXPECT_EQ(std::tuple(now.Unused, now.InUsed, now.Used), std::tuple(shown.Unused, shown.InUsed, shown.Used));
  }
}

// Lost answers are asked for again. The fight is paid and counted once.
TEST_F(QuestJourney, CountsAFightOnceOnABadLine) {
  const auto insist = [&](std::string_view until) {
    for (int i = 0; i < 120 && !By.Sees(until); ++i) {
      By.Sleep(1);
      if (By.Sees("retryButton")) By.Tap("retryButton");
      if (until != "InGameScene") SkipScenes();
    }
    ASSERT_TRUE(By.Sees(until)) << until;
  };
  const auto unused = [] { return App::Get<UserManager>().GetUser().Info->UserCreditSet->Unused; };
  const int before = unused();
  int fights = 0;
  for (const char* what : {"lost,times=1", "cut=5,times=2"}) {
    SCOPED_TRACE(what);
    There.Server->Mishaps["battle/start"] = There.Server->Mishaps["battle/end"] = Mishap::From(what);
    GoToFormation(1001);
    By.Wait("sortieButton");
    By.Tap("sortieButton");
    if (By.Sees("CreditConfirmPopup")) By.Tap("confirmButton");
    insist("InGameScene");
    SkipScenes();
    ASSERT_TRUE(Fight());
    insist("nextButton");
    TakeRewards();
    EXPECT_TRUE(There.Server->Mishaps.empty()) << "nothing went wrong";
    EXPECT_EQ(There.Account().Quests.front()->ClearCount, ++fights);
    EXPECT_GE(unused(), before - fights);
  }
}

// During the fight the server has restarted and lost the session, and a public network asks for its own login first.
TEST_F(QuestJourney, AWinOutlastsTheSession) {
  GoToFormation(1001);
  Depart();
  There.Account().AccessToken = "another";
  There.Server->Mishaps = {{"battle/end", Mishap::From("http=503,times=1")},
                           {"auth/getPhoneAccessToken", Mishap::From("body=<html>Sign in</html>,times=1")}};
  ASSERT_TRUE(Fight());
  for (int i = 0; i < 60 && !By.Sees("nextButton"); ++i) {
    By.Sleep(1);
    for (const char* button : {"retryButton", "MessagePopup.closeButton"})
      if (By.Sees(button)) By.Tap(button);
    SkipScenes();
  }
  ASSERT_TRUE(By.Sees("nextButton"));
  EXPECT_TRUE(There.Server->Mishaps.empty()) << "nothing went wrong";
  EXPECT_EQ(There.Account().Quests.front()->ClearCount, 1);
}

// Closing the window would lose the fight. At the retry dialog it would lose the win, as going to the title would.
TEST_F(QuestJourney, AWinIsLeftBehindOnlyOnPurpose) {
  GoToFormation(1001);
  Depart();
  const auto closes = [] { return App::Get<Closing>().Attempt(); };
  ASSERT_TRUE(There.Game.StepUntil([&] { return State() == BattleState::Play; }, 60));
  auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
  for (int blows = 0; blows < 2; ++blows) {
    scene.Edit().Events.push_back({.What = Event::Guarded, .Side = 1});
    There.Game.Step(App::FrameByHand);
  }
  EXPECT_TRUE(By.Sees("TutorialView"));
  EXPECT_FALSE(closes());
  By.Wait("ConfirmPopup");
  EXPECT_FALSE(By.Sees("TutorialView")) << "the lesson on guards would cover the question";
  const int step = scene.Now().Step;
  App::Get<Keyboard>().Hear(KeyEvent{KeyEvent::Away});
  By.Sleep(1);
  EXPECT_FALSE(By.Sees("InGameMenuPopup")) << "closing it would let the fight go on below the question";
  EXPECT_EQ(scene.Now().Step, step) << "the fight waits";
  By.Tap("ConfirmPopup.closeButton");
  There.Server->Mishaps["battle/end"] = Mishap::From("http=500,times=3");
  ASSERT_TRUE(Fight());
  By.Wait("ConnectionErrorPopup");
  EXPECT_FALSE(closes());
  By.Wait("ConfirmPopup").Tap("ConfirmPopup.closeButton");
  By.Tap("rebootButton").Wait("ConfirmPopup").Tap("ConfirmPopup.closeButton");
  By.Wait("ConnectionErrorPopup").Tap("retryButton").Sleep(1).Tap("retryButton");
  TakeRewards();
  EXPECT_EQ(There.Account().Quests.front()->ClearCount, 1);
}

// During the fight the server closes its battles, then everything. When it opens again it has lost the session, and it
// closes once more during the new login.
TEST_F(QuestJourney, AWinOutlastsAMaintenance) {
  GoToFormation(1001);
  Depart();
  There.Server->Mishaps["battle/end"] = Mishap::From("code=5100,times=1");
  ASSERT_TRUE(Fight());
  By.Wait("メンテナンス").Tap("MessagePopup.closeButton").Wait("ConnectionErrorPopup");
  There.Server->Maintenance = MaintenanceModel();
  By.Tap("retryButton").Wait("MaintenancePopup");
  const float rest = std::exchange(By.Rest, 0.0f);  // it closes and opens again at once
  By.Tap("reloadButton").WaitGone("MaintenancePopup").Wait("MaintenancePopup");
  By.Rest = rest;
  There.Server->Maintenance.reset();
  There.Account().AccessToken = "another";
  There.Server->Mishaps["auth/getPhoneAccessToken"] = Mishap::From("body=maintenance,times=1");
  By.Tap("reloadButton").Wait("MessagePopup").Tap("closeButton");
  By.Wait("ConnectionErrorPopup").Tap("retryButton");
  SkipScenes();
  By.Wait("nextButton");
  EXPECT_EQ(There.Account().Quests.front()->ClearCount, 1);
}

// After wins against all nine opponents of a sheet the card's limit can be broken.
TEST_F(QuestJourney, BreaksTheLimitOfACard) {
  for (const auto& card : There.Account().Characters) {
    card->Exp = 200000, card->Level = 20;
    for (int panel = 2; panel <= 9; ++panel) card->LimitBreakPanels.push_back({1, panel, 2, 2});
  }
  There.Leave();
  There.ToHome();
  By.Tap("questButton").Tap("limitBreakButton").Wait("characters[0]").Tap("characters[0]");
  By.Wait("enemies[0].current");
  const std::string code = App::Get<GameSceneManager>().CurrentScene()->Given(SceneNames::CharacterStrength).Card;
  By.Tap("enemies[0].area").Tap("challengeButton");
  const auto card = [&] { return App::Get<UserManager>().GetUser().GetCharacter(code); };
  Depart();
  EXPECT_EQ(There.Account().Panel.CharacterCd, code);
  ASSERT_TRUE(Fight());
  By.Wait("LimitBreakResult.lamps[8]");
  EXPECT_EQ(By.Read("LimitBreakResult.rest"), "すべての灯りがともった！");
  By.Wait("breakButton").Tap("breakButton").Tap("ConfirmPopup.okButton").Wait("KALTOR突破完了");
  EXPECT_EQ(card()->LimitBreak, 1);
  EXPECT_GT(card()->Level, 20) << "what it learned before counts now";
}

// The server accepts only fights against open opponents of the player's own cards, with the sheet's rules.
TEST_F(QuestJourney, RefusesOtherOpponents) {
  const auto mine = App::Get<UserManager>().GetUser().Characters->front();
  There.Account().Characters.front()->LimitBreakPanels.push_back({1, 2, 1, 1});
  const LimitBreakModel& open = *mine->GetLimitBreak(1, 1);
  struct Case {
    LimitBreakContext Asked;
    int Episode;
    const char* Told;
  };
  const std::string& code = mine->ObjectCd;
  for (const Case& one : std::vector<Case>{
           {{"nobody", open.LimitBreakId, 1, 1}, open.QuestEpId, "予期せぬエラーが発生しました。"},
           {{code, open.LimitBreakId, 1, 2}, mine->GetLimitBreak(1, 2)->QuestEpId, "すでにパネルはクリアしてます。"},
           {{code, open.LimitBreakId, 2, 1}, mine->GetLimitBreak(2, 1)->QuestEpId, "一つ前のパネル"},
           {{code, open.LimitBreakId, 1, 1}, 1001, "再起動"},
           {{code, open.LimitBreakId, 7, 1}, open.QuestEpId, "再起動"}}) {
    auto& battles = App::Get<BattleManager>();
    battles.Run(battles.StartBattle({.EpisodeId = one.Episode, .Characters = {mine}, .LimitBreak = one.Asked}));
    By.Wait("MessagePopup");
    EXPECT_NE(By.Read("MessagePopup.message").find(one.Told), std::string::npos) << By.Read("MessagePopup.message");
    By.Tap("MessagePopup.closeButton");
    EXPECT_EQ(There.Account().Episode, 0);
  }
}

// Collects the addresses of all images in a node.
void Collect(Node& node, std::set<std::string>& addresses) {
  if (const auto* image = dynamic_cast<Image*>(&node); image && !image->Address().empty())
    addresses.insert(image->Address());
  for (Node* child : node.Children()) {
    if (child->IsShown()) Collect(*child, addresses);
  }
}

// Scrolls through all series after the whole story was won.
TEST_F(QuestJourney, NoStoryLacksItsPicture) {
  for (const QuestEpModel& episode : QuestEpisodeMap)
    There.Account().Quests.push_back(
        std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode.QuestEpId, .ClearCount = 1}));
  auto& quests = App::Get<QuestManager>();
  quests.Reset();
  quests.Run(quests.GetUserDataOnDemand());
  By.Settle();
  Go(SceneNames::QuestStory);
  std::set<std::string> addresses, titles;
  for (By.Wait("storyListView");; By.Tap("leftArrow")) {
    titles.insert(By.Read("seriesListView.title"));
    for (int i = 0; i < 5; ++i) {
      Collect(There.Game.Root(), addresses);
      By.Drag("storyListView", {0, -300});
    }
    if (!By.Sees("leftArrow")) break;
  }
  EXPECT_EQ(titles.size(), 5u);
  By.Drag("seriesListView", {-200, 0}, 0.1f);
  const auto& theatres = dynamic_cast<SeriesListView&>(*By.Find("seriesListView"));
  EXPECT_EQ(theatres.Share(), 0.25f) << "the second of five stands in the middle";
  By.Tap("rightArrow").Tap("rightArrow");
  EXPECT_EQ(theatres.Share(), 0.75f) << "each tap counts, also while it glides";
  const auto vistas = std::ranges::count_if(addresses, [](const auto& one) { return one.starts_with("vista/"); });
  EXPECT_EQ(vistas, 21) << "one for each story";
  for (const std::string& address : addresses) EXPECT_TRUE(There.Pictures.Find(address)) << address;
}

// Sends calls that only a manipulated client would send.
TEST_F(QuestJourney, TheServerKnowsWhatIsOpenAndToWhom) {
  using Cards = std::vector<std::shared_ptr<UserCharacterModel>>;
  const UserModel& user = App::Get<UserManager>().GetUser();
  const Cards team = user.MembersOf(*user.Decks.front());
  const auto start = [&](int episode, const Cards& fighters) {
    std::optional<bool> started;
    struct Asker : Manager {
      Task<> Ask(BattleStartModel start, std::optional<bool>* answer) {
        *answer = co_await App::Get<BattleManager>().StartBattle(std::move(start)) != nullptr;
      }
    };
    auto& asker = App::Get<Asker>();
    asker.Run(asker.Ask({.EpisodeId = episode, .DeckId = 1, .Characters = fighters}, &started));
    By.Settle();
    if (By.Sees("MessagePopup")) By.Tap("MessagePopup.closeButton");
    return started.value_or(false);
  };
  std::string sent;
  auto& ask = App::Get<InProcessHttp>().Ask;
  ask = [&sent, ask](const HttpRequest& request) {
    for (const auto& [name, value] : request.Form) sent = name == "participants" ? value : sent;
    return ask(request);
  };
  EXPECT_TRUE(start(1001, team));
  EXPECT_TRUE(sent.starts_with("[{\"characterCd\":\"" + team[0]->ObjectCd + "\",\"order\":1},{")) << sent;
  for (const int closed : {1002, 1011, 1421, 4002, 6511}) EXPECT_FALSE(start(closed, team)) << closed;
  EXPECT_FALSE(start(1001, {team[0], team[1], team[2], team[3]})) << "five are asked for";
  EXPECT_FALSE(start(1001, {team[0], team[1], team[2], team[3], team[3]})) << "each goes once";
}

}  // namespace
