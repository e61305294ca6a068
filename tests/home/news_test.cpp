// What is shown on return to the home screen: gifts, opened features and announcements, and the news page.
#include <gtest/gtest.h>

#include "engine/net/http.h"
#include "game/core/preference.h"
#include "game/core/server_timer.h"
#include "game/home/liberation_controller.h"
#include "game/home/show/daily_appeal_popup.h"
#include "game/player/notice_manager.h"
#include "game/quest/quest_manager.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

struct NewsTest : testing::Test {
  Client There;
  App::Scope Scope{There.Game};
  Player& By = There.By;
};

TEST_F(NewsTest, ThePlayerIsToldOneThingAfterAnother) {
  There.Begin().Wait("TextInputPopup");
  There.EnterName();
  By.Wait("LoginBonusReceiveEffectPopup");
  EXPECT_FALSE(By.Sees("DailyAppealPopup"));
  while (By.Sees("LoginBonusReceiveEffectPopup")) By.Tap("backgroundButton");
  By.Wait("DailyAppealPopup").Tap("nextStepButton").WaitGone("DailyAppealPopup");
  There.Leave();
  There.ToTitle().Tap("startButton").Wait("userName").Sleep(3);
  EXPECT_FALSE(By.Sees("DailyAppealPopup")) << "once a day";
}

TEST_F(NewsTest, PostersComeOnceADayTheNewestFirst) {
  There.ToHome();
  const auto seen = [](int id, int hoursAgo) {
    const DateTime when = App::Get<ServerTimer>().GetServerTimeNow() - std::chrono::hours(hoursAgo);
    Preference<std::string>(Format("PopupAppealWatchDatetime_key_{0}", id)).Set(FormatDate(when, ServerDateFormat));
  };
  const auto due = [] {
    std::vector<int> ids;
    for (const PopupAppealModel* one : GetNeedDailySortedAppeals()) ids.push_back(one->Id);
    return ids;
  };
  ASSERT_TRUE(
      Update({{"m_popup_appeal", R"([{"id":15,"asset":"a"},{"id":19,"asset":"b","transition":9,"transition_id":1},)"
                                 R"({"id":17,"asset":"c"},{"id":18,"asset":"d","close_at":"20240101000000"}])"}}));
  EXPECT_EQ(due(), (std::vector{19, 17, 15}));
  seen(17, 23), seen(15, 24);
  EXPECT_EQ(due(), (std::vector{19, 15}));
  // After following an announcement, the others appear another time.
  auto& home = App::Get<LiberationController>();
  home.Run(ShowDailyAppealsIfNeeded());
  By.Wait("DailyAppealPopup").Tap("transitionButton").Wait("costumeButton");
  EXPECT_EQ(due(), (std::vector{15}));
}

TEST_F(NewsTest, NewsAreCountedUntilTheyWereOpened) {
  There.ToHome();
  auto& news = App::Get<NoticeManager>().News;
  EXPECT_GT(news.Get(), 0);
  auto& ask = App::Get<InProcessHttp>().Ask;
  const auto server = std::exchange(ask, [](const HttpRequest&) { return InProcessHttp::Answer{{.Status = 500}}; });
  By.Tap("attentionButton").Wait("ConfirmPopup");
  ask = server;
  By.Tap("ConfirmPopup.okButton");
  By.Wait("灯籠町へようこそ").Tap("不具合").Wait("いま確認されている不具合はありません。");
  By.Tap("InformationPopup.closeButton").WaitGone("InformationPopup");
  EXPECT_EQ(news.Get(), 0);
  There.Leave();
  There.ToHome();
  EXPECT_EQ(news.Get(), 0) << "the server remembers";
  By.Tap("subMenuButton").Tap("helpButton").Wait("バトルの操作").Tap("バトルの操作").Wait("KALTORと必殺技");
  EXPECT_FALSE(By.Sees("tabView"));
}

// Only features that can be used are announced, such as leagues and guilds.
TEST_F(NewsTest, OpenedFeaturesAreToldOnce) {
  There.ToHome();
  std::vector<std::shared_ptr<UserQuestEpisode>> won;
  for (const QuestEpModel* episode : EpisodesOf(101))
    won.push_back(
        std::make_shared<UserQuestEpisode>(UserQuestEpisode{.QuestEpId = episode->QuestEpId, .ClearCount = 1}));
  App::Get<QuestManager>().QuestEpisodes = won;
  auto& liberation = App::Get<LiberationController>();
  for (const bool isFirst : {true, false}) {
    liberation.Run(liberation.TellAtHome());
    By.Sleep(4);
    ASSERT_EQ(By.Sees("MessagePopup"), isFirst);
    if (!isFirst) break;
    EXPECT_TRUE(By.Read("MessagePopup.message").contains("蒼穹闘技祭Aリーグ"));
    By.Tap("MessagePopup.closeButton").Sleep(4);
  }
}

}  // namespace
