// Matches of a league, from the wish for an opponent to what they bring, and all the ways in which they can end.
#include <gtest/gtest.h>

#include "engine/base/files.h"
#include "game/battle/show/in_game_scene.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/flow/scene_manager.h"
#include "game/master/quest_rows.h"
#include "game/player/user_manager.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/league_view.h"
#include "game/quest/quest_manager.h"
#include "server/credits.h"
#include "server/online/matches.h"
#include "tests/master/update.h"
#include "tests/pvp/two.h"

namespace {

using MiscEnums::LeagueType;

constexpr const char* Wednesday = "20260401190000";  // the leagues are open

class MatchEnds : public testing::Test {
 protected:
  // What lies between a player and the server, and can be cut.
  struct Lines {
    std::function<void()> Cut;
    bool IsDead = false;  // for datagrams
  };
  struct MayDie : UDPClient {
    MayDie(std::unique_ptr<UDPClient> line, const bool& isDead) : Line(std::move(line)), IsDead(isDead) {}
    void Send(std::string data) override {
      if (!IsDead) Line->Send(std::move(data));
    }
    std::optional<std::string> Receive() override { return IsDead ? std::nullopt : Line->Receive(); }
    double Silence() const override { return Line->Silence(); }
    std::unique_ptr<UDPClient> Line;
    const bool& IsDead;
  };

  MatchEnds() {
    for (std::size_t i : {0, 1}) {
      Client& client = Of(i);
      client.Today(Wednesday);
      auto& sockets = client.The<InProcessSockets>();
      sockets.Open = [&lines = _lines[i], open = sockets.Open](const HttpRequest& request, SocketLine back) {
        const SocketLine line = open(request, back);
        lines.Cut = [line, back] { line.Close(), back.Close(); };
        return line;
      };
      auto& datagrams = client.The<InProcessDatagrams>();
      datagrams.Open = [&lines = _lines[i], open = datagrams.Open](const std::string& host, int port) {
        return std::make_unique<MayDie>(open(host, port), lines.IsDead);
      };
      Enter(client, i);
    }
  }
  Client& Of(std::size_t player) { return player == 0 ? _two.A : _two.B; }
  const InGameScene* SceneOf(std::size_t player) {
    return dynamic_cast<InGameScene*>(Of(player).The<GameSceneManager>().CurrentScene());
  }

  // Who has read the first story may fight in the league.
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
    while (client.By.Sees("PopupMask")) client.By.Back();  // what a newcomer is told
  }

  // Both look for an opponent; the team is chosen for who takes too long.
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

  // What each sees until it is back in the league.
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
            } else if (by.Sees("LeagueResultView.nextButton")) {
              seen[i] += by.Read("LeagueResultView.result");
              by.Tap("LeagueResultView.nextButton");
            }
            isBack[i] = by.Sees("LeagueView.matchingButton") && !by.Sees("PopupMask");
          }
          return isBack[0] && isBack[1];
        },
        200));
    return seen;
  }

  Two _two;
  std::array<Lines, 2> _lines;
};

// They find each other in the last minute of a season, and fight in the first one of the next.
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

// Whatever happens, both players learn of it, are back in the league, and the next match can begin.
TEST_F(MatchEnds, EveryEndLeadsBackToTheLeague) {
  enum Moment { Loading, Fighting, Decided };
  enum Cause { Nothing, LosesTheLine, NobodyIsHeard };
  const std::string gone = "対戦相手との通信が切断されました/", lost = "サーバーとの通信が切断されました/",
                    counted = lost + "途中で終わった対戦は、\n敗北として記録されました。/";
  const struct {
    Moment When;
    Cause Why;
    std::array<std::string, 2> Sees;  // nothing: what the battle has come to
  } ends[] = {
      {Loading, LosesTheLine, {lost, gone}},
      {Fighting, LosesTheLine, {counted, gone + "勝利！"}},
      {Fighting, NobodyIsHeard, {gone + "無効試合", gone + "無効試合"}},
      {Decided, LosesTheLine, {}},  // the other one tells the result
      {Decided, NobodyIsHeard, {}},
      {Decided, Nothing, {}},
  };
  for (const auto& end : ends) {
    SCOPED_TRACE(testing::Message() << "at " << end.When << " because of " << end.Why);
    const int lostBefore = Lost(0);
    for (Lines& lines : _lines) lines.IsDead = end.When == Loading;
    Meet();
    if (end.When == Fighting) FightUntil(BattleState::Play);
    if (end.When == Decided) FightUntil(BattleState::Conclusion);
    if (end.Why == LosesTheLine) _lines[0].Cut();
    for (Lines& lines : _lines) lines.IsDead |= end.Why == NobodyIsHeard;
    std::array<std::string, 2> sees = end.Sees;
    for (std::size_t i : {0, 1}) {
      if (sees[i].empty()) sees[i] = SceneOf(i)->Now().Results[0] == BattleResultStatus::Win ? "勝利！" : "敗北";
    }
    EXPECT_EQ(GoBack(), sees);
    EXPECT_EQ(Lost(0), lostBefore + (sees[0] == "敗北" || sees[0] == counted));
    const bool counts = end.When == Decided || (end.When == Fighting && end.Why == LosesTheLine);
    const App::Scope scope(_two.A.Server->Rules());
    EXPECT_EQ(CreditsNow(Of(1).Account(-1)).Unused, UserCredit::Capacity - counts);
  }
}

// Of its long frames only a part counts in the game, but the room goes by the clock.
TEST_F(MatchEnds, ASlowMachineHasNoMoreTimeToChoose) {
  for (const std::size_t i : {0, 1}) Of(i).By.Tap("LeagueView.matchingButton").Tap("confirmButton");
  ASSERT_TRUE(_two.Until([&] { return Of(0).By.Sees("PvpFormationView") && Of(1).By.Sees("PvpFormationView"); }));
  for (int frame = 0; frame < 40 * 30; ++frame) {
    _two.A.Game.Step(1 / 30.0f);
    if (frame % 10 == 0) _two.B.Game.Step(1 / 3.0f);
  }
  EXPECT_TRUE(SceneOf(0) && SceneOf(1));
}

// Both are led back before anybody has paid.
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

// Whose program died in a fight comes back minutes later, when the match has long been counted.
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

// Who is left alone may be away from the machine, and close that message when the match has long been counted.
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

TEST_F(MatchEnds, WhoseMachineHasSleptHearsOfItAtOnce) {
  Meet();
  FightUntil(BattleState::Play);
  for (int frame = 0; frame < 45 * 30; ++frame) _two.A.Game.Step(1 / 30.0f);
  EXPECT_TRUE(_two.Until([&] { return Of(1).By.Sees("MessagePopup"); }, 3));
  EXPECT_EQ(GoBack()[0], "対戦相手との通信が切断されました/勝利！");
  EXPECT_EQ(Lost(1), 1);
}

}  // namespace
