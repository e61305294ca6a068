// Matches of a league between two players, and all the ways in which they can end.
#include <gtest/gtest.h>
#include <sqlite3.h>

#include "engine/base/files.h"
#include "engine/scene/closing.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/flow/scene_manager.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/online/input_data.h"
#include "game/pvp/show/league_view.h"
#include "game/quest/quest_manager.h"
#include "server/credits.h"
#include "server/online/matches.h"
#include "tests/folder.h"
#include "tests/full_disk.h"
#include "tests/master/update.h"
#include "tests/pvp/two.h"

namespace {

using MiscEnums::LeagueType;

constexpr const char* Wednesday = "20260401190000";  // the leagues are open

class MatchEnds : public testing::Test {
 protected:
  // What connects a player and the server, and can be cut.
  struct Lines {
    SocketLine Server, Client;  // their ends of the newest connection
    bool IsDead = false;        // for datagrams
    bool FightsOn = false;      // a manipulated game that never agrees to stop
    void Disconnect() { Server.Close(), Client.Close(); }
    void Cut() { Disconnect(), IsDead = true; }  // as when the program is killed
  };
  struct MayDie : UDPClient {
    MayDie(std::unique_ptr<UDPClient> line, const Lines& is) : Line(std::move(line)), Is(is) {}
    void Send(std::string data) override {
      if (!Is.IsDead) Line->Send(WithoutEnd(std::move(data)));
    }
    std::optional<std::string> Receive() override {
      auto data = Is.IsDead ? std::nullopt : Line->Receive();
      return data ? std::optional(WithoutEnd(*std::move(data))) : std::nullopt;
    }
    double Silence() const override { return Line->Silence(); }
    std::string WithoutEnd(std::string data) const {
      auto input = Is.FightsOn ? DecodeInput(data) : std::nullopt;
      if (!input) return data;
      input->Flag = 0;
      return Encode(*input);
    }
    std::unique_ptr<UDPClient> Line;
    const Lines& Is;
  };

  explicit MatchEnds(const std::filesystem::path& world = {}) : _two(world) {
    for (std::size_t i : {0, 1}) {
      Client& client = Of(i);
      client.Today(Wednesday);
      auto& sockets = client.The<InProcessSockets>();
      sockets.Open = [&lines = _lines[i], open = sockets.Open](const HttpRequest& request, SocketLine back) {
        lines.Client = back;
        return lines.Server = open(request, back);
      };
      auto& datagrams = client.The<InProcessDatagrams>();
      datagrams.Open = [&lines = _lines[i], open = datagrams.Open](const std::string& host, int port) {
        return std::make_unique<MayDie>(open(host, port), lines);
      };
      Enter(client, i);
    }
  }
  Client& Of(std::size_t player) { return player == 0 ? _two.A : _two.B; }
  const InGameScene* SceneOf(std::size_t player) {
    return dynamic_cast<InGameScene*>(Of(player).The<GameSceneManager>().CurrentScene());
  }

  // The league is open to players who have completed the first story.
  void Enter(Client& client, std::size_t player) {
    {
      const App::Scope scope(client.Game);
      App::Get<ServerTimer>().SetServerTime(Wednesday);
      for (const QuestEpModel& episode : QuestEpisodeMap)
        client.Account(int(player) - 2)
            .Quests.push_back(
                std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode.QuestEpId, .ClearCount = 1}));
      auto& quests = App::Get<QuestManager>();
      quests.Reset();
      quests.Run(quests.GetUserDataOnDemand());
      client.By.Sleep(0.5f);
      Go(SceneNames::League({LeagueType::ALeague}));
    }
    client.By.Wait("LeagueView.matchingButton").Sleep(2);
    while (client.By.Sees("PopupMask")) client.By.Back();  // the explanations for a first visit
  }

  // Both search for an opponent. The fighters are chosen for them when the time is up.
  void Meet() {
    for (std::size_t i : {0, 1}) {
      {
        const App::Scope scope(_two.A.Server->Rules());
        GiveBackCredits(Of(i).Account(int(i) - 2), 1);
      }
      Of(i).By.Tap("LeagueView.matchingButton").Tap("confirmButton");
    }
    ASSERT_TRUE(_two.Until([&] { return SceneOf(0) && SceneOf(1); }, 60));
  }
  void FightUntil(BattleState state) {
    ASSERT_TRUE(_two.Until([&] { return SceneOf(0)->State.Get() == state && SceneOf(1)->State.Get() == state; }, 700));
  }

  int Lost(std::size_t player) {
    const auto& leagues = Of(player).Account(int(player) - 2).Info.Leagues;
    return leagues && !leagues->empty() ? leagues->front().LoseCount : 0;
  }

  int Won(std::size_t player) {
    const auto& leagues = Of(player).Account(int(player) - 2).Info.Leagues;
    return leagues && !leagues->empty() ? leagues->front().WinCount : 0;
  }
  int Credits(std::size_t player) {
    const App::Scope scope(_two.A.Server->Rules());
    return CreditsNow(Of(player).Account(int(player) - 2)).Unused;
  }
  void ExpectThatNothingCounted() {
    for (const std::size_t i : {0, 1}) {
      EXPECT_EQ(Won(i) + Lost(i), 0);
      EXPECT_EQ(Credits(i), UserCredit::Capacity);
    }
  }

  // Returns what each player reads on the way back to the league.
  std::array<std::string, 2> GoBack() {
    std::array<std::string, 2> seen;
    std::array<bool, 2> isBack{};
    EXPECT_TRUE(_two.Until(
        [&] {
          for (std::size_t i : {0, 1}) {
            Player& by = Of(i).By;
            if (by.Sees("MessagePopup.closeButton")) {
              seen[i] += by.Read("MessagePopup.message") + "/";
              by.Tap("MessagePopup.closeButton");
            } else if (by.Sees("retryButton")) {
              by.Tap("retryButton");
              ++_retries;
            } else if (by.Sees("LeagueResultView.nextButton")) {
              seen[i] += by.Read("LeagueResultView.result");
              by.Tap("LeagueResultView.nextButton");
            }
            isBack[i] = by.Sees("LeagueView.matchingButton") && !by.Sees("PopupMask");
          }
          return isBack[0] && isBack[1];
        },
        200));
    for (Lines& lines : _lines) lines.IsDead = false;
    return seen;
  }

  Two _two;
  std::array<Lines, 2> _lines;
  int _retries = 0;  // of calls that failed
};

// The two meet in the last minute of a season and fight in the first one of the next.
TEST_F(MatchEnds, ASeasonIsRewardedBeforeTheNextOneBegins) {
  const auto rewards = [&](int player) {
    return std::ranges::count(Of(std::size_t(player)).Account(player - 2).Presents,
                              std::string("蒼穹闘技祭Aリーグ 火種に到達"), &PresentModel::Message);
  };
  for (const int player : {0, 1}) {
    Of(std::size_t(player)).Account(player - 2).Info.Leagues = {
        {.LeagueType = LeagueType::ALeague, .Score = 12, .LastPlayDate = "20260405190000"}};
  }
  for (const std::size_t player : {0, 1}) Of(player).Today("20260406035930");
  for (const int player : {0, 1}) Of(std::size_t(player)).By.Tap("LeagueView.matchingButton").Tap("confirmButton");
  ASSERT_TRUE(_two.Until([&] { return Of(0).By.Sees("PvpFormationView"); }));
  _two.A.Server->SetDate("20260406035959");
  ASSERT_TRUE(_two.Until([&] { return SceneOf(0) && SceneOf(1); }, 60));
  for (const int player : {0, 1}) EXPECT_EQ(rewards(player), 1);
}

// After every end both players are told, return to the league, and can begin the next match.
TEST_F(MatchEnds, EveryEndLeadsBackToTheLeague) {
  enum Moment { Loading, Fighting, Decided };
  enum Cause { Nothing, LosesTheLine, IsNotHeard, NobodyIsHeard };
  const std::string gone = "対戦相手との通信が切断されました/", lost = "サーバーとの通信が切断されました/",
                    counted = lost + "途中で終わった対戦は、\n敗北として記録されました。/",
                    nothing = lost + "途中で終わった対戦は、\n無効試合となり、クレジットが戻りました。/";
  const struct {
    Moment When;
    Cause Why;
    std::array<std::string, 2> Sees;  // empty: the result of the battle
  } ends[] = {
      {Loading, LosesTheLine, {lost, gone}},
      {Fighting, LosesTheLine, {counted, gone + "勝利！"}},
      {Fighting, IsNotHeard, {counted, gone + "勝利！"}},  // a firewall begins to refuse datagrams
      {Fighting, NobodyIsHeard, {nothing, nothing}},
      {Decided, LosesTheLine, {}},  // the other player reports the result
      {Decided, NobodyIsHeard, {}},
      {Decided, Nothing, {}},
  };
  for (const auto& end : ends) {
    SCOPED_TRACE(testing::Message() << "at " << end.When << " because of " << end.Why);
    const int lostBefore = Lost(0);
    for (Lines& lines : _lines) lines.IsDead = end.When == Loading;
    Meet();
    if (end.When == Fighting) {
      FightUntil(BattleState::Play);
      const App::Scope scope(Of(1).Game);
      EXPECT_FALSE(App::Get<Closing>().Attempt());  // its question ends with the match
    }
    if (end.When == Decided) FightUntil(BattleState::Conclusion);
    if (end.Why == LosesTheLine) _lines[0].Cut();
    for (Lines& lines : _lines) lines.IsDead |= end.Why == NobodyIsHeard;
    _lines[0].IsDead |= end.Why == IsNotHeard;
    std::array<std::string, 2> sees = end.Sees;
    for (std::size_t i : {0, 1}) {
      if (sees[i].empty()) sees[i] = SceneOf(i)->Now().Results[0] == BattleResultStatus::Win ? "勝利！" : "敗北";
    }
    EXPECT_EQ(GoBack(), sees);
    EXPECT_EQ(Lost(0), lostBefore + (sees[0] == "敗北" || sees[0] == counted));
    const bool counts = end.When == Decided || (end.When == Fighting && end.Why != NobodyIsHeard);
    const App::Scope scope(_two.A.Server->Rules());
    EXPECT_EQ(CreditsNow(Of(1).Account(-1)).Unused, UserCredit::Capacity - counts);
  }
}

// For three seconds the last blow is shown slowly. Nothing that the players do then changes the result.
TEST_F(MatchEnds, TheLastBlowDecidesEvenIfTheWinnerLeavesAtOnce) {
  Meet();
  const auto strikesLast = [&](std::size_t i) {
    const Battle& battle = SceneOf(i)->Now();
    return battle.State == BattleState::Finish && IsFinalRound(battle);
  };
  ASSERT_TRUE(_two.Until([&] { return strikesLast(0) && strikesLast(1); }, 700));
  const Battle& battle = SceneOf(0)->Now();
  const auto rounds = std::ranges::count(battle.Winners, 0) + (HpOf(battle, 0) > 0);
  const std::size_t winner = rounds > 1 ? 0 : 1;
  _lines[winner].Cut();
  const auto seen = GoBack();
  EXPECT_EQ(Won(winner), 1) << seen[winner];
  EXPECT_EQ(Lost(1 - winner), 1) << seen[1 - winner];
}

TEST_F(MatchEnds, NobodyWaitsWhileTheLoserReadsOn) {
  Meet();
  FightUntil(BattleState::End);
  const auto hasResult = [&](std::size_t i) { return Of(i).By.Sees("LeagueResultView"); };
  EXPECT_TRUE(_two.Until([&] { return hasResult(0) || hasResult(1); }, 2));
}

// It neither agrees to stop nor tells who has won.
TEST_F(MatchEnds, AManipulatedGameThatFightsOnAfterTheLastBlowKeepsNobody) {
  Meet();
  _lines[0].FightsOn = true;
  FightUntil(BattleState::Conclusion);
  _lines[0].Disconnect();
  const bool wins = SceneOf(0)->Now().Results[0] == BattleResultStatus::Win;
  EXPECT_EQ(GoBack()[1], wins ? "敗北" : "勝利！");
  EXPECT_EQ(Won(0) + Won(1), 1);
}

// On a poor line the connection to the room may break, while the datagrams still carry the fight.
TEST_F(MatchEnds, AFightGoesOnWithoutItsConnections) {
  for (const std::size_t broken : {1, 2}) {
    SCOPED_TRACE(broken);
    Meet();
    FightUntil(BattleState::Play);
    for (std::size_t i = 0; i < broken; ++i) _lines[i].Disconnect();
    FightUntil(BattleState::Conclusion);
    const bool wins = SceneOf(0)->Now().Results[0] == BattleResultStatus::Win;
    const std::string won = "勝利！", lost = "敗北";
    EXPECT_EQ(GoBack(), wins ? (std::array{won, lost}) : (std::array{lost, won}));
    EXPECT_EQ(Won(0) + Won(1), int(broken));
    EXPECT_EQ(_retries, 0) << "the result is there in time";
  }
}

TEST_F(MatchEnds, ASilentOpponentIsNotTakenForABrokenLine) {
  const auto vanish = [&](std::size_t player, float seconds) {
    _lines[player].IsDead = true;
    _two.Sleep(seconds);
    _lines[player].IsDead = false;
  };
  Meet();
  FightUntil(BattleState::Play);
  _lines[0].Disconnect();
  vanish(1, 5);
  FightUntil(BattleState::Conclusion);
  GoBack();
  EXPECT_EQ(Won(0) + Won(1), 1) << "without a connection to the room, too";
  EXPECT_EQ(Lost(0) + Lost(1), 1);

  // The opponent is silent for as long as the room allows, and its next datagram is lost.
  const int won = Won(0);
  Meet();
  FightUntil(BattleState::Play);
  vanish(1, 9);
  vanish(0, 0.2f);
  vanish(1, 11);
  GoBack();
  EXPECT_EQ(Won(0), won + 1);
}

// The first player's machine, which runs the server, sleeps. The second player's connection breaks after ten seconds.
TEST_F(MatchEnds, NobodyLosesWhileTheServerStandsStill) {
  const auto standStill = [&](float seconds, bool hearsOfItFirst) {
    _lines[1].IsDead = true;  // the relay stands still, too
    for (int frame = 0; frame < int(seconds) * 30; ++frame) {
      if (frame == 10 * 30) _lines[1].Client.Close();
      Of(1).Game.Step(1 / 30.0f);
    }
    if (seconds > 10 && hearsOfItFirst) _lines[1].Server.Close();
    _lines[1].IsDead = false;
    Of(0).Game.Step(seconds);
    if (seconds > 10 && !hearsOfItFirst) _lines[1].Server.Close();
  };
  for (const float seconds : {15.0f, 60.0f}) {
    for (const bool hearsOfItFirst : {true, false}) {
      SCOPED_TRACE(testing::Message() << seconds << " seconds, " << hearsOfItFirst);
      Meet();
      FightUntil(BattleState::Play);
      standStill(5, false);
      _two.Sleep(3);
      ASSERT_TRUE(SceneOf(0) && SceneOf(1) && !Of(0).By.Sees("MessagePopup") && !Of(1).By.Sees("MessagePopup"))
          << "a short pause ends no match";
      standStill(seconds, hearsOfItFirst);
      _two.Sleep(2);
      const std::string broken =
          "サーバーとの通信が切断されました/途中で終わった対戦は、\n無効試合となり、クレジットが戻りました。/";
      EXPECT_EQ(GoBack(), (std::array{broken, broken}));
      ExpectThatNothingCounted();
    }
  }
}

TEST_F(MatchEnds, TwoWhoVanishTogetherLoseNothing) {
  const std::pair<const char*, std::function<void()>> ways[] = {
      {"both programs are killed", [&] { _lines[0].Cut(), _lines[1].Cut(); }},
      {"the server hears of one a little later",
       [&] {
         _lines[0].Cut();
         for (int frame = 0; frame < 3 * 30; ++frame) Of(0).Game.Step(1 / 30.0f);
         _lines[1].Cut();
       }},
      {"both lose the network, and the server hears of it in turn",
       [&] {
         for (Lines& lines : _lines) lines.IsDead = true;
         _two.Sleep(8);
         _lines[0].Cut();
         for (Lines& lines : _lines) lines.IsDead = false;
         _two.Sleep(7);
         _lines[1].Cut();
       }},
  };
  for (const auto& [what, vanish] : ways) {
    SCOPED_TRACE(what);
    Meet();
    FightUntil(BattleState::Play);
    vanish();
    for (const std::string& seen : GoBack()) EXPECT_NE(seen.find("無効試合"), seen.npos) << seen;
    ExpectThatNothingCounted();
  }
}

TEST_F(MatchEnds, WhoIsLeftAloneWinsAndMayCloseTheGameAtOnce) {
  Meet();
  FightUntil(BattleState::Play);
  _lines[0].Cut();
  _two.Sleep(3);
  EXPECT_TRUE(Of(1).By.Sees("MessagePopup")) << "it is still being read";
  {
    const App::Scope scope(Of(1).Game);
    bool closes = true;
    App::Get<Closing>().Raise(closes);
    EXPECT_TRUE(closes) << "nothing can be lost";
  }
  _lines[1].Cut();
  _two.Sleep(150);
  EXPECT_EQ(Won(1), 1);
  EXPECT_EQ(Of(1).Account(-1).Info.Leagues->front().PerfectWinCount, 0) << "the fight did not come to its end";
  EXPECT_EQ(Lost(0), 1);
}

// The matching server has brought it together with a player whose machine sleeps.
TEST_F(MatchEnds, TheSearchGoesOnWhenTheOpponentDoesNotCome) {
  for (const std::size_t i : {1, 0}) Of(i).By.Tap("LeagueView.matchingButton").Tap("confirmButton");
  for (int frame = 0; frame < 20 * 30; ++frame) {
    Of(0).Game.Step(1 / 30.0f);
    ASSERT_FALSE(Of(0).By.Sees("MessagePopup"));
  }
  EXPECT_TRUE(Of(0).By.Sees("PvpFormationView")) << "a resident has come";
}

// A firewall lets only TCP through.
TEST_F(MatchEnds, ANetworkWithoutDatagramsIsNamedSoon) {
  for (Lines& lines : _lines) lines.IsDead = true;
  Meet();
  EXPECT_TRUE(_two.Until([&] { return Of(0).By.Sees("MessagePopup") && Of(1).By.Sees("MessagePopup"); }, 15));
  for (const std::string& seen : GoBack()) EXPECT_NE(seen.find("UDPポート"), std::string::npos) << seen;
  ExpectThatNothingCounted();
}

// While it exists, every reading and writing of the world fails.
class UnreadableWorld {
 public:
  explicit UnreadableWorld(const std::filesystem::path& folder) {
    sqlite3_open((folder / "world.db").c_str(), &_file);
    Do("ALTER TABLE records RENAME TO away");
  }
  UnreadableWorld(const UnreadableWorld&) = delete;
  ~UnreadableWorld() {
    Do("ALTER TABLE away RENAME TO records");
    sqlite3_close(_file);
  }

 private:
  void Do(const char* command) { EXPECT_EQ(sqlite3_exec(_file, command, nullptr, nullptr, nullptr), SQLITE_OK); }
  sqlite3* _file = nullptr;
};

struct MatchOnDisk : Folder, MatchEnds {
  MatchOnDisk() : MatchEnds(Path) {}
};

TEST_F(MatchOnDisk, AResultOutlivesAWorldThatFailsForAMoment) {
  const std::function<std::shared_ptr<void>()> troubles[] = {[] { return std::make_shared<FullDisk>(); },
                                                             [&] { return std::make_shared<UnreadableWorld>(Path); }};
  for (int match = 1; match <= 2; ++match) {
    SCOPED_TRACE(match);
    Meet();
    FightUntil(BattleState::Conclusion);
    const bool wins = SceneOf(0)->Now().Results[0] == BattleResultStatus::Win;
    {
      const auto trouble = troubles[match - 1]();
      _two.Sleep(30);  // both have told the end, and asked for the result
    }
    _two.Sleep(2);
    EXPECT_EQ(GoBack(),
              wins ? (std::array<std::string, 2>{"勝利！", "敗北"}) : (std::array<std::string, 2>{"敗北", "勝利！"}));
    EXPECT_EQ(Won(0) + Won(1), match);
    EXPECT_EQ(Lost(0) + Lost(1), match);
  }
}

// Its long frames count only partly in the game, but the room uses real time.
TEST_F(MatchEnds, ASlowMachineHasNoMoreTimeToChoose) {
  for (const std::size_t i : {0, 1}) Of(i).By.Tap("LeagueView.matchingButton").Tap("confirmButton");
  ASSERT_TRUE(_two.Until([&] { return Of(0).By.Sees("PvpFormationView") && Of(1).By.Sees("PvpFormationView"); }));
  for (int frame = 0; frame < 40 * 30; ++frame) {
    _two.A.Game.Step(1 / 30.0f);
    if (frame % 10 == 0) _two.B.Game.Step(1 / 3.0f);
  }
  EXPECT_TRUE(SceneOf(0) && SceneOf(1));
}

// Both return to the league before the match costs a credit.
TEST_F(MatchEnds, AnOlderGameFightsNoNewerOne) {
  {
    const App::Scope scope(Of(1).Game);
    std::string constants = *ReadFile(ContentFolder() / "tables/m_const.json");
    constants.replace(constants.find("180", constants.find("pvp_battle_time")), 3, "170");
    ASSERT_TRUE(Update({{"m_const", constants}}));
  }
  Meet();
  const std::string outdated = "新しいバージョンがあります\nストアからアップデートを行ってください/";
  EXPECT_EQ(GoBack(), (std::array{outdated, outdated}));
  EXPECT_EQ(Lost(0), 0);
  const App::Scope scope(_two.A.Server->Rules());
  EXPECT_EQ(CreditsNow(Of(0).Account(-2)).Unused, UserCredit::Capacity);
}

// The program was killed in a fight. Its player returns minutes later, after the match was counted.
TEST_F(MatchEnds, WhoComesBackLateIsToldWhatBecameOfTheMatch) {
  Meet();
  FightUntil(BattleState::Play);
  _lines[0].Cut();
  _two.Sleep(150);
  EXPECT_EQ(Lost(0), 1);
  {
    const App::Scope scope(Of(0).Game);
    ReturnToTitle();
  }
  Player& by = Of(0).ToHome().Sleep(3);
  std::string told;
  for (; by.Sees("MessagePopup.closeButton"); by.Tap("MessagePopup.closeButton").Sleep(5))
    told += by.Read("MessagePopup.message") + "/";
  EXPECT_TRUE(told.ends_with("途中で終わった対戦は、\n敗北として記録されました。/")) << told;
}

// The player who was left alone may close that message minutes later, after the match was counted.
TEST_F(MatchEnds, WhoReadsForLongHearsOfTheWin) {
  const auto medals = [](const auto& items) {
    const auto held = FindBy(items, &UserItemModel::ItemId, 4003);
    return held ? held->Count : 0;
  };
  for (int won = 1; won <= 2; ++won) {
    Meet();
    FightUntil(BattleState::Play);
    _lines[0].Cut();
    _two.Sleep(won == 1 ? 150 : 5);
    std::string seen = GoBack()[1];
    _two.Sleep(3);
    seen += GoBack()[1];
    EXPECT_EQ(seen, std::string("対戦相手との通信が切断されました/") +
                        (won == 1 ? "途中で終わった対戦は、\n勝利として記録されました。/" : "勝利！"));
    EXPECT_EQ(Of(1).Account(-1).Info.Leagues->front().WinCount, won);
    EXPECT_EQ(medals(*Of(1).The<UserManager>().GetUser().Items), medals(Of(1).Account(-1).Items));
  }
}

TEST_F(MatchEnds, WhoseMachineHasSleptHearsOfItSoon) {
  Meet();
  FightUntil(BattleState::Play);
  for (int frame = 0; frame < 45 * 30; ++frame) _two.A.Game.Step(1 / 30.0f);
  EXPECT_TRUE(_two.Until([&] { return Of(1).By.Sees("MessagePopup"); }, 6));
  EXPECT_EQ(GoBack()[0], "対戦相手との通信が切断されました/勝利！");
  EXPECT_EQ(Lost(1), 1);
}

}  // namespace
