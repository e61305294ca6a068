// A player in the leagues, against residents, from the first match to the end of the season.
#include <gtest/gtest.h>

#include <regex>

#include "engine/base/files.h"
#include "engine/media/sound.h"
#include "engine/scene/closing.h"
#include "engine/ui/image.h"
#include "game/battle/build/pvp_battle.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/upward.h"
#include "game/deck/deck_manager.h"
#include "game/flow/scene_manager.h"
#include "game/master/consts.h"
#include "game/player/league_ranks.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/pvp_participants.h"
#include "game/pvp/pvp_responses.h"
#include "game/pvp/pvp_result.h"
#include "server/calendar.h"
#include "server/leagues.h"
#include "tests/fight/play.h"
#include "tests/flow/client.h"
#include "tests/folder.h"
#include "tests/master/update.h"
#include "tests/media/samples.h"

using MiscEnums::LeagueType;

namespace {

constexpr const char *Wednesday = "20260401190000", *SundayNight = "20260406035800", *Monday = "20260406040100",
                     *MondayMorning = "20260406060000";

struct LeagueTest : testing::Test {
  LeagueTest() {
    There.Server->WonStory = 101;
    Today(Wednesday);
    Arrive(There);
  }
  static void Arrive(Client& client) {
    Player& by = client.ToHome().Wait("MessagePopup");
    EXPECT_EQ(by.Read("message"), "以下の機能が解放されました。\n蒼穹闘技祭Aリーグ");
    by.Tap("MessagePopup.closeButton").Sleep(4);
    while (by.Sees("DailyAppealPopup")) by.Tap("nextStepButton");
  }
  void Today(const char* date) { There.Today(date); }
  Player& EnterLeague() { return By.Tap("battleButton").Tap("aLeagueButton").Wait("LeagueView").Sleep(2); }
  // Searches while no other player is there.
  Player& FindResident() {
    By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton");
    By.Patience = 15;
    return By.Wait("PvpFormationView");
  }
  void ChooseFighters() {
    FindResident();
    for (const int place : {0, 2, 3}) By.Tap(Format("PvpFormationView.characters[{0}].selectButton", place));
    By.Tap("readyButton");
  }
  void MeetResident() {  // up to the beginning of the fight
    ChooseFighters();
    By.Wait("ROUND 1/3");
  }
  void GiveUp() {
    By.Sleep(4);
    while (!By.Sees("ConfirmPopup")) By.Tap("pauseButton");  // the button has no effect between two rounds
    By.Tap("ConfirmPopup.okButton");
  }
  void Lose() {
    GiveUp();
    By.Wait("LeagueResultView").Wait("nextButton");
  }
  // The player has fought this week, and comes back with this score.
  void ComeBackWith(int score) {
    There.Account().Info.Leagues = {{.LeagueType = LeagueType::ALeague, .Score = score, .LastPlayDate = Wednesday}};
    There.Leave();
    There.ToHome();
  }
  UserLeagueModel Record() { return There.Account().Info.Leagues->front(); }
  int Medals() {
    const auto item = FindBy(There.Account().Items, &UserItemModel::ItemId, 4003);
    return item ? item->Count : 0;
  }

  Client There;
  Player& By = There.By;
};

// The team was formed when the server could not take it.
TEST_F(LeagueTest, AMatchIsFoughtWithTheTeamThatIsShown) {
  There.Server->Mishaps["deck/update"] = Mishap::From("http=502");
  {
    const App::Scope scope(There.Game);
    App::Get<DeckManager>().ChangeName(1, "new");
  }
  There.Leave();
  There.ToHome();
  EnterLeague();
  By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton").Wait("ConnectionErrorPopup");
  There.Server->Mishaps.clear();
  By.Tap("ConnectionErrorPopup.retryButton").Wait("matching");
  EXPECT_EQ(There.Account().Decks.at(0)->DeckName, "new");
}

// The new season is loaded in the background, so errors are not shown.
TEST_F(LeagueTest, ASeasonThatBeginsWithoutALineSaysNothing) {
  Today(SundayNight);
  EnterLeague();
  There.Server->Mishaps["*"] = Mishap::From("lost");
  There.Today(MondayMorning).Sleep(70);
  EXPECT_FALSE(By.Sees("MessagePopup") || By.Sees("ConnectionErrorPopup"));
}

TEST_F(LeagueTest, AMatchAgainstAResidentCountsAndCostsACredit) {
  for (const auto& card : There.Account().Characters) card->LimitBreak = 3, card->Level = 60;
  There.Leave();
  There.ToHome();
  Today("20260419235000");  // the last minutes of a weekend with doubled medals
  EnterLeague();
  EXPECT_EQ(By.Read("score"), "0");
  EXPECT_EQ(By.Read("leagueName"), "火種リーグ");
  MeetResident();
  EXPECT_EQ(There.Account().Info.UserCreditSet->Unused, 4);
  Today("20260420000100");  // the running match keeps its rules
  By.Patience = 600;
  const Folder folder;
  auto& sound = There.The<SoundDevice>();
  {
    const App::Scope scope(There.Game);
    WriteFile(folder.Path / "a", SheetWith({"match"}));
    sound.AddSheet("A", folder.Path / "a");
    sound.Music.Play("A", "match", true);
  }
  By.Wait("ROUND 2/3");
  {
    const App::Scope scope(There.Game);
    EXPECT_TRUE(sound.Music.IsPlaying()) << "it plays through all rounds";
  }
  ASSERT_TRUE(There.Game.StepUntil([&] { return Medals() > 0; }, 600));
  EXPECT_EQ(static_cast<InGameScene&>(*There.The<GameSceneManager>().CurrentScene()).State.Get(),
            BattleState::Conclusion)
      << "closing the window while the end is shown would lose the match";
  By.Wait("LeagueResultView").Wait("nextButton");
  const UserLeagueModel record = Record();
  EXPECT_EQ(record.WinCount, 1);
  EXPECT_EQ(record.Score, 12);
  EXPECT_EQ(Medals(), 16) << "twice eight";
  EXPECT_EQ(By.Read("campaigns"), "リーグメダル2.0倍");
  By.Tap("nextButton").Wait("LeagueView");
  EXPECT_EQ(By.Read("score"), std::to_string(record.Score));
}

TEST_F(LeagueTest, LinkedCardsCountInAMatch) {
  const App::Scope scope(There.Game);
  const auto strength = [&] {
    EnterLeague();
    MeetResident();
    const auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
    const int hp = scene.Now().Start->Teams[0][0].MaxHp;
    Lose();
    By.Tap("nextButton").Wait("LeagueView");
    return hp;
  };
  const int alone = strength();
  There.Account().Decks.front()->Slots[0].linkCharacterCds = {"c7", ""};
  There.Leave();
  There.ToHome();
  EXPECT_GT(strength(), alone);
}

TEST_F(LeagueTest, WhoGivesUpLosesButNeverTheNameOfARank) {
  ComeBackWith(103);
  There.Account().Info.Leagues->front().ConsecutiveWinCount = 2;
  EnterLeague();
  MeetResident();
  EXPECT_FALSE(By.Sees("InGamePvpUI.keys")) << "there is nothing to press";
  GiveUp();
  EXPECT_NE(By.Wait("FinaleView.hint").Read("hint").find("タッグスキル"), std::string::npos) << "nor to do better";
  By.Wait("LeagueResultView").Wait("nextButton");
  EXPECT_EQ(By.Read("result"), "敗北");
  EXPECT_EQ(Record().Score, 100);
  EXPECT_EQ(Record().LoseCount, 1);
  EXPECT_EQ(Record().ConsecutiveWinCount, 0);
}

// The question ends with the match, which goes on meanwhile.
TEST_F(LeagueTest, AMatchIsNotClosedUnasked) {
  EnterLeague();
  By.Rest = 0;
  ChooseFighters();
  const App::Scope scope(There.Game);
  const auto closes = [] { return App::Get<Closing>().Attempt(); };
  ASSERT_TRUE(There.Game.StepUntil([&] { return !closes(); }));
  EXPECT_FALSE(IsOpen(SceneNames::InGame)) << "the match counts already while it is loaded";
  By.Tap("ConfirmPopup.closeButton").Wait("ROUND 1/3");
  const auto& scene = static_cast<InGameScene&>(*App::Get<GameSceneManager>().CurrentScene());
  ASSERT_TRUE(There.Game.StepUntil([&] { return scene.State.Get() == BattleState::Play; }));
  App::Current().Minimised().Raise(true);
  EXPECT_FALSE(By.Sees("ConfirmPopup")) << "nobody has asked to give up";
  EXPECT_FALSE(closes());
  By.Wait("ConfirmPopup").Sleep(0.5f);
  EXPECT_TRUE(closes()) << "a second attempt";
  ASSERT_TRUE(There.Game.StepUntil([&] { return scene.State.Get() == BattleState::Conclusion; }, 600));
  By.Sleep(0.5f);
  EXPECT_FALSE(By.Sees("ConfirmPopup"));
  EXPECT_TRUE(closes()) << "nothing can be lost any more";
  By.Wait("LeagueResultView");
}

TEST_F(LeagueTest, TheHelpNamesThePointsOfADefeat) {
  const std::string help = ReadFile(ContentFolder() / "web/league/index.html").value_or("");
  std::smatch told;
  ASSERT_TRUE(std::regex_search(
      help, told, std::regex("負けると(\\d+)点減ります。持っている点が(\\d+)ふえるごとに、負けて減る点も1点ずつ")));
  constexpr int Before = 190;
  ComeBackWith(Before);
  EnterLeague();
  MeetResident();
  GiveUp();
  By.Wait("LeagueResultView").Wait("nextButton");
  EXPECT_EQ(Before - Record().Score, std::stoi(told[1]) + Before / std::stoi(told[2]));
}

// The credit is already spent. Every way out of the choice asks first, also through the details of a card.
TEST_F(LeagueTest, TheChoiceOfFightersIsNotLeftUnasked) {
  There.Account().Decks.front()->Slots[0].linkCharacterCds = {"c7", ""};
  There.Leave();
  There.ToHome();
  EnterLeague();
  EXPECT_EQ(By.Read("record.ranking"), "圏外");
  FindResident();
  const char* pictures[] = {"PvpFormationView.characters[0].selectButton",
                            "PvpFormationView.characters[0].links[0].icon", "PvpFormationView.opponents[0]"};
  for (const char* picture : pictures) {
    By.Hold(picture, 2);
    EXPECT_TRUE(By.Sees("readyButton")) << picture;
  }
  const auto closes = [&] {
    const App::Scope scope(There.Game);
    return App::Get<Closing>().Attempt();
  };
  EXPECT_FALSE(closes());
  By.Tap("ConfirmPopup.closeButton");
  EXPECT_TRUE(By.Sees("readyButton"));
  EXPECT_FALSE(closes());
  EXPECT_FALSE(closes()) << "a double click is one attempt";
  By.Sleep(0.5f);
  EXPECT_TRUE(closes()) << "who insists is not kept";
  By.Tap("ConfirmPopup.closeButton");
  By.Back().Tap("ConfirmPopup.okButton").Sleep(2);
  EXPECT_TRUE(closes()) << "nothing is at stake any more";
  EXPECT_EQ(Record().LoseCount, 1);
  EXPECT_EQ(By.Read("record.ranking"), "201") << "behind all residents";

  FindResident();
  for (const int place : {0, 2, 3}) By.Tap(Format("PvpFormationView.characters[{0}].selectButton", place));
  By.Tap("passiveEffectsButton");
  EXPECT_EQ(By.Read("PassiveEffectPopup.listView[1].effectName"), "奥義の理") << "it counts only in the fight";
  By.Patience = 40;
  By.Wait("ROUND 1/3");
  EXPECT_FALSE(By.Sees("PassiveEffectPopup")) << "the time was up while it was read";
}

// In the last match there was a card at this place.
TEST_F(LeagueTest, AnEmptyPlaceChoosesNobody) {
  EnterLeague();
  FindResident().Back().Tap("ConfirmPopup.okButton").Sleep(2);
  By.Tap("formationButton").Wait("autoFormationButton").Back().Wait("LeagueView");
  auto& places = There.Account().Decks.front()->Slots;
  places[1] = std::exchange(places[2], {});
  FindResident().Tap("PvpFormationView.characters[2].selectButton");
  EXPECT_EQ(By.Read("PvpFormationView.adviceUpper"), "あと<color=red>3人</color>選択してください。");
}

TEST_F(LeagueTest, AnAccidentLeadsOutOfTheChoiceToTheTitle) {
  EnterLeague();
  FindResident();
  {
    const App::Scope scope(There.Game);
    ReturnToTitle();
  }
  By.Wait("displayId");
}

// With the cards that players have after the first story.
TEST_F(LeagueTest, NewcomersWinAboutHalfOfTheirFirstMatches) {
  const App::Scope scope(There.Server->Rules());
  World& world = There.Server->World;
  const auto cards = [](const Account& account, int level) {
    PvpParticipants::Cards fighters;
    for (const UserDeckSlotModel& slot : account.Decks.front()->Slots) {
      const auto held = FindBy(account.Characters, &UserCharacterModel::ObjectCd, slot.CharacterCd);
      const auto card = std::make_shared<UserCharacterModel>(*held);
      if (level > 0) card->Level = level;
      if (card->Style() != CharacterEnums::Style::Support && fighters.size() < FightersOfSide) fighters.push_back(card);
    }
    return fighters;
  };
  std::vector<BuiltBattle> matches;
  for (int i = 0; i < 60; ++i) {
    const auto rival = FindRival(world, There.Account(), LeagueType::ALeague);
    matches.push_back(BuildPvpBattle({.LeagueType = LeagueType::ALeague,
                                      .PlayerCharacters = cards(There.Account(), 10 + i % 2),
                                      .OpponentCharacters = cards(*rival, 0),
                                      .EnemyAILevelId = ConstOr("league_ai_level_id", 1)}));
  }
  const auto played = PlayAll(
      600, [&](unsigned at) { return Play(matches[at % matches.size()].Start, at / unsigned(matches.size())); });
  EXPECT_NEAR(double(std::ranges::count(played, 0, &Played::Winner)) / double(played.size()), 0.5, 0.15);
}

TEST_F(LeagueTest, ASeasonEndsOnMondayAndWaitsForMatchesThatHaveBegun) {
  ComeBackWith(430);
  EnterLeague();
  Today(SundayNight);
  MeetResident();
  Today(Monday);
  Lose();
  EXPECT_EQ(By.Read("gain"), "-15") << "the season that begins takes nothing from this match";
  By.Tap("nextButton").Wait("LeagueSeasonResultPopup");
  EXPECT_EQ(By.Read("prevScore"), "415");
  EXPECT_EQ(Record().Score, 400);
  EXPECT_EQ(Record().PrevScore, 415);
  std::vector<std::string> presents;
  for (const auto& present : There.Account().Presents) presents.push_back(present->Message);
  EXPECT_EQ(std::ranges::count(presents, "蒼穹闘技祭Aリーグ 高張に到達"), 1);
  EXPECT_TRUE(std::ranges::any_of(presents, [](const auto& one) { return one.starts_with("蒼穹闘技祭Aリーグ 総合"); }));

  By.Tap("LeagueSeasonResultPopup.closeButton").Tap("matchingButton");
  EXPECT_EQ(By.Read("message"), "現在、蒼穹闘技祭の開催期間外です。") << "the server still counts";
  By.Tap("MessagePopup.closeButton");
  Today(MondayMorning);
  By.Tap("matchingButton");
  EXPECT_TRUE(By.Sees("CreditConfirmPopup"));
}

// A player who was away finds the result of the season. A player who is there sees it on entering the league.
TEST_F(LeagueTest, ASeasonEndsWithoutItsPlayer) {
  const struct {
    const char *Played, *Over;
    bool IsAway;
  } seasons[] = {{Wednesday, MondayMorning, true}, {"20260408190000", "20260413070000", false}};
  for (const auto& season : seasons) {
    There.Account().Info.Leagues = {{.LeagueType = LeagueType::ALeague, .Score = 430, .LastPlayDate = season.Played}};
    There.Leave();
    if (season.IsAway) Today(season.Over);
    There.ToHome();
    if (!season.IsAway) Today(season.Over);
    By.Tap("battleButton").Tap("aLeagueButton").Wait("LeagueView").Tap("rewardsButton").Sleep(3);
    EXPECT_FALSE(By.Sees("LeagueSeasonResultPopup")) << "not over what the player reads";
    By.Back().Wait("LeagueSeasonResultPopup");
    EXPECT_EQ(By.Read("prevScore"), "430");
    EXPECT_EQ(By.Read("currentScore"), "415");
    By.Tap("LeagueSeasonResultPopup.closeButton");
    EXPECT_EQ(By.Read("LeagueView.score"), "415");
  }
}

// Also when another player has the same score.
TEST_F(LeagueTest, ThePlaceThatWasShownIsRewarded) {
  Today(SundayNight);
  const App::Scope scope(There.Server->Rules());
  ComeBackWith(StandingsOf(There.Server->World, LeagueType::ALeague)[50].Score);
  EnterLeague();
  const std::string message = Format("蒼穹闘技祭Aリーグ 総合{0}位", By.Read("record.ranking"));
  Today(MondayMorning);
  EXPECT_TRUE(FindBy(There.Account().Presents, &PresentModel::Message, message)) << message;
}

TEST_F(LeagueTest, TheSLeagueIsFoughtByHand) {
  There.Account().Info.Leagues = {{.LeagueType = LeagueType::ALeague, .TotalMaxScore = 700}};
  There.Leave();
  There.ToHome().Wait("MessagePopup").Tap("MessagePopup.closeButton");
  By.Tap("battleButton").Tap("sLeagueButton").Wait("LeagueView").Sleep(2);
  MeetResident();
  EXPECT_FALSE(By.Sees("autoButton"));
  By.Sleep(4);
  for (int i = 0; i < 200 && !By.Sees("COMBO"); ++i) {
    if (By.Sees("attackButton")) By.Tap("attackButton");  // not visible between two rounds
    By.Sleep(0.1f);
  }
  EXPECT_TRUE(By.Sees("COMBO"));
  By.Patience = 600;  // the fight runs until its time is over
  By.Wait("LeagueResultView");
  EXPECT_EQ(FindBy(*There.Account().Info.Leagues, &UserLeagueModel::LeagueType, LeagueType::SLeague)->LoseCount, 1);
}

// All answers are late, and one is lost: the result is sent again.
TEST_F(LeagueTest, AResultOnABadLineCountsOnce) {
  There.Server->Mishaps["*"] = Mishap::From("delay=2");
  EnterLeague();
  for (int lost = 0; const char* mishap : {"lost,times=1", "http=500,times=1"}) {
    SCOPED_TRACE(mishap);
    MeetResident();
    There.Server->Mishaps["pvp/league/battleEnd"] = Mishap::From(mishap);
    GiveUp();
    By.Patience = 90;
    By.Wait("ConnectionErrorPopup").Tap("retryButton").Wait("LeagueResultView");
    EXPECT_EQ(Record().LoseCount, ++lost);
    By.Wait("nextButton").Tap("nextButton").Wait("LeagueView").Sleep(8);
  }
}

// The server refuses results without a fight, a second fight with the same ticket, and rounds that did not take place.
TEST_F(LeagueTest, TheServerTakesOnlyWhatCanBe) {
  const App::Scope scope(There.Server->Rules());
  const std::string id = There.Account().UserId, twice = Format("[\"{0}\",\"{0}\"]", id),
                    won = Format("[\"{0}\",\"{0}\",\"{0}\"]", id);
  const auto ask = [&](const std::string& function, const std::map<std::string, std::string>& form) {
    CallContext context{*There.Server, There.Account(), form};
    PlayerEndpoints().at("pvp/league/" + function)(context);
    return context.Status == Status::Success;
  };
  EXPECT_FALSE(ask("battleEnd", {{"roomId", ""}, {"battleResults", won}}));
  EXPECT_FALSE(ask("battleStart", {{"iv", "[]"}, {"data", ""}}));
  CallContext first{*There.Server, There.Account(), {}};
  ASSERT_TRUE(BeginMatch(first, {.RoomId = "r1", .League = LeagueType::ALeague}));
  EXPECT_FALSE(ask("getBattleResult", {{"roomId", "r1"}})) << "no room tells of it";
  EXPECT_FALSE(ask("battleEnd", {{"roomId", "r2"}, {"battleResults", won}}));
  EXPECT_FALSE(ask("battleEnd", {{"roomId", "r1"}, {"battleResults", twice}}));
  EXPECT_FALSE(There.Account().Info.Leagues && !There.Account().Info.Leagues->empty());
  EXPECT_FALSE(ask("battleEnd", {{"roomId", "r1"}, {"battleResults", won}})) << "nobody wins so soon";
  App::Get<ServerTimer>().MoveOn(30);
  EXPECT_TRUE(ask("battleEnd", {{"roomId", "r1"}, {"battleResults", won}}));
  EXPECT_FALSE(ask("battleEnd", {{"roomId", "r1"}, {"battleResults", won}})) << "only once";
  EXPECT_EQ(Record().WinCount, 1);

  There.Server->SetDate("20260401200000");
  FollowTime(There.Server->World);
  ASSERT_TRUE(BeginMatch(first, {.RoomId = "r3", .League = LeagueType::ALeague}));
  There.Server->SetDate(Wednesday);
  FollowTime(There.Server->World);
  EXPECT_TRUE(ask("battleEnd", {{"roomId", "r3"}, {"battleResults", won}})) << "the clock was ahead when it began";
}

TEST_F(LeagueTest, AMatchThatWasLeftIsLost) {
  EnterLeague();
  MeetResident();
  {
    const App::Scope scope(There.Game);
    ReturnToTitle();
  }
  There.ToTitle().Tap("startButton").Wait("対戦結果");
  EXPECT_EQ(By.Read("message"), "途中で終わった対戦は、\n敗北として記録されました。");
  EXPECT_EQ(Record().LoseCount, 1);
  EXPECT_TRUE(There.Server->World.Read(LeagueBooks, There.Account().UserId)->Match.RoomId.empty());
}

// Each match has begun on the server, so it costs a credit, and is lost exactly once. The server notices a lost
// connection late, when the player may be in the league or in another match.
TEST_F(LeagueTest, WhatBecameOfAMatchIsToldWhereverItIsCounted) {
  const auto isLeft = [&] {
    const App::Scope scope(There.Server->Rules());
    LeagueBookOf(There.Server->World, There.Account().UserId).Match = {
        .RoomId = "left", .League = LeagueType::ALeague, .Since = ServerDate()};
  };
  const auto isTold = [&] {
    By.Wait("対戦結果");
    EXPECT_EQ(By.Read("message"), "途中で終わった対戦は、\n敗北として記録されました。");
    By.Tap("MessagePopup.closeButton").Sleep(3);
    EXPECT_FALSE(By.Sees("MessagePopup")) << "only once";
  };
  isLeft();
  EnterLeague();
  isTold();
  isLeft();
  MeetResident();
  Lose();
  By.Tap("nextButton").Wait("LeagueView");
  isTold();
  EXPECT_EQ(Record().LoseCount, 3);

  isLeft();
  {
    const App::Scope scope(There.Server->Rules());
    LeagueBookOf(There.Server->World, There.Account().UserId).Missed = {"", "", ""};  // of the match before
  }
  for (int i = 0; i < 2; ++i) {
    By.Back().Wait("battleButton").Sleep(2);
    while (!By.Sees("aLeagueButton")) By.Tap("battleButton");
    By.Tap("aLeagueButton").Wait("LeagueView").Sleep(2);
    isTold();
  }
}

TEST_F(LeagueTest, WhateverFailsOnTheWayTheNextMatchBegins) {
  const struct {
    const char *Function, *Mishap, *Way;  // Way: the button that leads on
  } failures[] = {{"pvp/league/battleStart", "code=25001,times=1", "MessagePopup.closeButton"},
                  {"pvp/league/battleStart", "lost,times=1", "ConnectionErrorPopup.retryButton"},
                  {"pvp/league/battleStart", "body=<html>,times=1", "ConnectionErrorPopup.retryButton"}};
  EnterLeague();
  for (const auto& one : failures) {
    SCOPED_TRACE(one.Mishap);
    There.Server->Mishaps = {{one.Function, Mishap::From(one.Mishap)}};
    By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton");
    By.Patience = 15;
    By.Wait(one.Way).Tap(one.Way).Sleep(5);
    if (!By.Sees("PvpFormationView")) continue;
    By.Back().Tap("ConfirmPopup.okButton").Sleep(2);
  }
  EXPECT_EQ(Record().LoseCount, 2);      // the refused one has not begun
  for (const float seconds : {1, 12}) {  // during the search, and while choosing fighters
    By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton").Sleep(seconds);
    {
      const App::Scope scope(There.Game);
      ReturnToTitle();
    }
    There.ToTitle().Tap("startButton").Wait("userName");
    if (By.Sees("対戦結果")) By.Tap("MessagePopup.closeButton");
    EnterLeague();
  }
  EXPECT_EQ(Record().LoseCount, 3);
  EXPECT_EQ(There.Account().Info.UserCreditSet->Unused, 2);
  MeetResident();
}

TEST_F(LeagueTest, RanksLieOneAboveTheOther) {
  const App::Scope scope(There.Game);
  struct Case {
    int Score, Rank, Start, Missing;
  };
  for (const Case& one : {Case{0, 11, 0, 25}, Case{24, 11, 0, 1}, Case{25, 12, 25, 25}, Case{799, 84, 775, 1},
                          Case{800, 84, 775, 0}, Case{-1, 84, 775, 801}}) {
    EXPECT_EQ(GetLeagueRankBy(LeagueType::ALeague, one.Score).LeagueRankId, one.Rank) << one.Score;
    EXPECT_EQ(GetTotalScore(LeagueType::ALeague, one.Score), one.Start) << one.Score;
    EXPECT_EQ(GetScoreToNextRank(LeagueType::ALeague, one.Score), one.Missing) << one.Score;
  }
  EXPECT_EQ(GetToNextRankText(LeagueType::ALeague, 774), "あと1");
  for (const int score : {775, 900}) {  // above the highest rank there is no next one
    EXPECT_EQ(GetToNextRankText(LeagueType::ALeague, score), "最高位");
    EXPECT_EQ(GetShareOfRank(LeagueType::ALeague, score), 1);
  }
  EXPECT_EQ(GetLeagueRankBy(111)->RankName, "流星");
  EXPECT_EQ(GetLeagueRankText("提灯", 2), "提灯  ★★☆☆");
  EXPECT_EQ(GetRankingText(1000, LeagueType::ALeague), "1000");
  EXPECT_EQ(GetRankingText(1001, LeagueType::ALeague), "圏外");
}

TEST_F(LeagueTest, TheShipSailsInItsTermsAndRewardsPlaces) {
  Today("20260403130000");  // a Friday, some hours before the first term
  By.Tap("battleButton");
  EXPECT_EQ(By.Read("battleShipPlace"), "現在 ---位");
  By.Tap("battleShipButton").Wait("BattleShipView").Tap("matchingButton");
  EXPECT_EQ(By.Read("message"), "現在バトルターム外です\n次のタームは 04/03 18:00 から");
  By.Tap("MessagePopup.closeButton");
  Today("20260404120000");
  MeetResident();
  Lose();
  EXPECT_EQ(There.Account().Info.BattleShips.front().LoseCount, 1);
  By.Enter().Wait("BattleShipView");
  There.Account().Info.BattleShips.front().Score = 9000;
  Today("20260406130000");  // the race is over, and its result is still shown
  By.Tap("BattleShipView.top.formationButton").Tap("BattleShipFormationView.formationButton").Sleep(2);
  By.Back().Sleep(2).Back();
  EXPECT_EQ(By.Read("BattleShipView.ranking"), "1");
  By.Tap("matchingButton");
  EXPECT_EQ(By.Read("message"), "現在バトルターム外です\n次のタームは 04/17 18:00 から");
  By.Tap("MessagePopup.closeButton");
  By.Back();
  EXPECT_EQ(By.Read("battleShipOpens"), "次の出航は 04/17 12:00");
  By.Tap("LeagueTopModal.closeButton");
  There.ReadGifts().Wait("BattleShipResultRankPopup");
  EXPECT_EQ(By.Read("place"), "1位");
  EXPECT_TRUE(FindBy(There.Account().Presents, &PresentModel::Message, "バトルシップ 総合1位"));
  EXPECT_TRUE(FindBy(There.Account().Library.LibraryAchievements, &UserLibraryAchievement::AchievementId, 22));
}

// The room has counted it while the player was away.
TEST_F(LeagueTest, ALateResultOnTheShipAlsoBringsItsPoints) {
  Today("20260404120000");
  By.Tap("battleButton").Tap("battleShipButton").Wait("BattleShipView");
  There.Account().Info.BattleShips = {{.BattleShipId = 7, .Score = 100, .WinCount = 1}};
  {
    const App::Scope scope(There.Server->Rules());
    const std::string id = There.Account().UserId;
    LeagueBookOf(There.Server->World, id).Missed = {id, id, ""};
  }
  By.Back().Tap("battleShipButton").Wait("対戦結果");
  EXPECT_EQ(By.Read("message"), "途中で終わった対戦は、\n勝利として記録されました。");
  By.Tap("MessagePopup.closeButton");
  EXPECT_EQ(By.Read("BattleShipView.score"), "100");
  EXPECT_EQ(By.Read("BattleShipView.wins"), "1");
}

TEST_F(LeagueTest, TheShipSailsWhileItsButtonIsInView) {
  Today("20260403115900");
  By.Tap("battleButton");
  EXPECT_EQ(By.Read("battleShipOpens"), "次の出航は 04/03 12:00");
  By.Sleep(60);
  EXPECT_EQ(By.Read("battleShipPlace"), "現在 ---位");
}

// The race ends at noon, long after the day's news.
TEST_F(LeagueTest, APlaceOnTheShipIsToldOnTheSameDay) {
  There.Account().Info.BattleShips = {{.BattleShipId = 7, .Score = 9000}};
  There.Leave();
  Today("20260406115000");
  There.ToHome().Sleep(5);
  There.ReadGifts().Tap("battleShipButton").Wait("BattleShipView");
  Today("20260406120500");
  By.Back().Wait("BattleShipResultRankPopup");
  EXPECT_EQ(By.Read("place"), "1位");
}

// The menu by which the player left home opens again, also after a fight.
TEST_F(LeagueTest, OnlyWhoCameByTheMenuFindsItOpen) {
  Today("20260405120000");
  By.Tap("GlobalFooterMenuView.battleShipButton").Wait("BattleShipView").Back().Wait("userName").Sleep(1);
  EXPECT_FALSE(By.Sees("LeagueTopModal"));
  By.Tap("battleButton").Tap("exhibitionButton").Tap("npcBattleButton");
  By.Tap("ExhibitionFormationView.characters[0].selectButton").Tap("readyButton").Tap("battleButton").Tap("okButton");
  By.Patience = 60;
  By.Wait("はじめ！").Sleep(2).Tap("pauseButton").Tap("ConfirmPopup.okButton").Wait("npcBattleButton").Back();
  By.Wait("LeagueTopModal");
}

// An event's ban begins while the player looks for an opponent.
TEST_F(LeagueTest, ABannedCardCannotBeChosen) {
  const auto& leader = There.Account().Decks.front()->Slots.front().CharacterCd;
  for (const auto& card : There.Account().Characters) card->CharacterCardId = card->ObjectCd == leader ? 10112 : 10813;
  There.Leave();
  There.ToHome();
  EnterLeague();
  {
    const App::Scope scope(There.Game);
    ASSERT_TRUE(Update({{"m_league_event", R"([{"event_id":1,"release_at":"20260330060000","league_type":1,)"
                                           R"("limited_target_group_id":-1,"banned_target_group_id":6}])"}}));
  }
  FindResident().Tap("PvpFormationView.characters[0].selectButton");
  EXPECT_EQ(By.Read("PvpFormationView.characters[0].maskText"), "選択対象外です");
  EXPECT_EQ(By.Read("PvpFormationView.adviceUpper"), "あと<color=red>3人</color>選択してください。");
  EXPECT_TRUE(By.Sees("opponents[2]"));
  EXPECT_FALSE(By.Sees("opponents[3]")) << "three of the rival's cards fight";
}

// The event of the S league also counts for a battleship and against the computer, but not between friends.
TEST_F(LeagueTest, AnEventStrengthensTheCardsOfItsMatches) {
  using enum MiscEnums::PvpBattleType;
  const App::Scope scope(There.Game);
  ASSERT_TRUE(Update({{"m_league_event", R"([{"event_id":1,"release_at":"20260330060000","league_type":2,)"
                                         R"("league_buff_target_group_id":1,"league_buff_scale_factor":1200,)"
                                         R"("league_buff_target_parameter_group_id":1}])"}}));
  const PvpParticipants::Cards cards{There.Account().Characters.front()};
  const auto hp = [&](PvpBattleStartModel match) {
    match.PlayerCharacters = match.OpponentCharacters = cards;
    return BuildPvpBattle(match).Start->Teams[0][0].MaxHp;
  };
  const auto plain = hp({.LeagueType = LeagueType::ALeague}), strong = hp({.LeagueType = LeagueType::SLeague});
  EXPECT_NEAR(strong, plain * 1.2f, 1);
  EXPECT_EQ(hp({.BattleShipId = 1}), strong);
  EXPECT_EQ(hp({.BattleShipId = 1, .PvpBattleType = Online}), strong);
  EXPECT_EQ(hp({.PvpMode = MiscEnums::PvpMode::Exhibition}), strong);
}

TEST_F(LeagueTest, ALostRankShowsAtTheEndOfTheScore) {
  const App::Scope scope(There.Game);
  PvpGetBattleResultResponse match{.BattleResults = {"npc", "npc", "npc"}};
  match.League = {.LeagueType = LeagueType::ALeague, .Score = 415};
  match.PrevLeague = {.LeagueType = LeagueType::ALeague, .Score = 430};
  Go(SceneNames::LeagueResult(match));
  const auto grade = [&] { return dynamic_cast<Image&>(*By.Find("LeagueResultView.leagueIcon")).Address(); };
  const auto score = [&] { return By.Find("LeagueResultView.score")->Reads(); };
  while (!By.Find("LeagueResultView.leagueIcon") || score() == "430") There.Game.Step(1 / 30.0f);
  const std::string before = grade();
  int running = 0;
  for (; score() != "415"; ++running) {
    EXPECT_EQ(grade(), before) << score();
    There.Game.Step(1 / 30.0f);
  }
  EXPECT_GT(running, 5);
  EXPECT_NE(grade(), before);
}

TEST_F(LeagueTest, AlsoATeamThatWasNeverChangedMaySail) {
  Today("20260405120000");  // a Sunday: the ship sails until midnight, and stays to be seen until Monday noon
  EXPECT_EQ(By.Read("battleShipTerm"), "バトルターム中  あと11時間");
  By.Tap("battleButton").Tap("battleShipButton").Wait("BattleShipView");
  By.Tap("BattleShipView.top.formationButton").Tap("arrowLButton").Tap("updateButton");
  EXPECT_EQ(By.Read("BattleShipView.deckName"), "チーム10");
}

TEST_F(LeagueTest, WhoStaysSeesTheNextSeasonAndTheNextShip) {
  ComeBackWith(430);
  Today(SundayNight);
  EnterLeague();
  Today(Monday);
  By.Wait("LeagueSeasonResultPopup");
  EXPECT_EQ(By.Read("currentScore"), "415");
  By.Tap("LeagueSeasonResultPopup.closeButton").Back();
  By.Tap("battleShipButton").Wait("BattleShipView");
  Today("20260418200000");
  EXPECT_EQ(By.Read("currentTerm"), "04/17 18:00 〜 04/19 23:59");
}

TEST_F(LeagueTest, WhoseSearchOutlastsTheSeasonOrTheTermReadsSo) {
  Today(SundayNight);
  EnterLeague().Tap("matchingButton");
  Today(Monday);
  By.Tap("CreditConfirmPopup.confirmButton").Wait("MessagePopup");
  EXPECT_EQ(By.Read("message"), "現在、蒼穹闘技祭の開催期間外です。");
  By.Tap("MessagePopup.closeButton").Back();

  Today("20260405235800");
  By.Tap("battleShipButton").Wait("BattleShipView").Tap("matchingButton");
  By.Tap("CreditConfirmPopup.confirmButton");
  Today("20260406000001");
  By.Patience = 15;
  By.Wait("MessagePopup");
  EXPECT_EQ(By.Read("message"), "現在バトルターム外です");
  By.Tap("MessagePopup.closeButton");
  EXPECT_TRUE(By.Sees("BattleShipView.matchingButton"));
  EXPECT_EQ(There.Account().Info.UserCreditSet->Unused, 5);
}

// Neither player has chosen a team for this event.
TEST_F(LeagueTest, PlayersMeetOnTheShipWithTheirFirstTeam) {
  Today("20260404120000");
  Client other{Client::OnServerOf{There}};
  Arrive(other);
  for (Client* one : {&There, &other}) {
    one->By.Tap("battleButton").Tap("battleShipButton").Wait("BattleShipView");
    one->By.Tap("matchingButton").Tap("CreditConfirmPopup.confirmButton");
  }
  for (int frame = 0; frame < 150; ++frame) There.Game.Step(1 / 30.0f), other.Game.Step(1 / 30.0f);
  EXPECT_EQ(By.Read("matchingText"), "対戦相手が見つかった！");
  for (Client* one : {&There, &other}) EXPECT_TRUE(one->By.Sees("PvpFormationView.characters[4]"));
}

TEST(LeagueRecords, AreSentByTheseNames) {
  const UserLeagueModel record{.LeagueType = LeagueType::SLeague, .Score = 7, .LastPlayDate = "2026"};
  EXPECT_EQ(ToJson(record),
            R"({"leagueType":2,"score":7,"previousScore":0,"totalMaxScore":0,"winCount":0,"loseCount":0,)"
            R"("consecutiveWinCount":0,"perfectWinCount":0,"maxConsecutiveWinCount":0,)"
            R"("lastPlayDate":"2026"})");
  EXPECT_EQ(
      FromJson<UserBattleShip>(R"({"battle_ship_id":3,"perffectWinCount":2,"perfectWinCount":9})")->PerfectWinCount, 2);
  EXPECT_EQ(FromJson<PvpTopResponse>("{}")->PreviousScore, 0);
}

}  // namespace
