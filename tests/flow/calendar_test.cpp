// The game stays open for days, weeks and months.
#include "game/core/calendar.h"

#include <gtest/gtest.h>

#include "game/battle/data/battle_manager.h"
#include "game/core/scene_names.h"
#include "game/flow/script.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_screens.h"
#include "server/gifts.h"
#include "tests/flow/client.h"

namespace {

constexpr const char* Evening = "20260320190000";
constexpr int Days = 40;
constexpr float Pause = 20;  // seconds; too many logins in a short time are refused

struct LeftOpen : testing::TestWithParam<const char*> {
  static std::string After(int days) {
    return FormatDate(*ParseDate(Evening, ServerDateFormat) + std::chrono::days(days), ServerDateFormat);
  }
  // What the player has received: presents and the number of gems, one line each.
  static std::string Brought(Client& there) {
    std::multiset<std::string> lines;
    for (const auto& present : there.Account().Presents)
      lines.insert(Format("{0}: {1} × {2}\n", present->Message, present->ContentId, present->ContentAmount));
    std::string all = Format("{0}\n", there.Account().Info.FreeGem());
    for (const std::string& line : lines) all += line;
    return all;
  }
  // What a player receives who restarts the game every day.
  static const std::string& Expected() {
    static const auto brought = [] {
      Client there;
      there.Today(Evening);
      there.ToHome();
      for (int day = 1; day <= Days; ++day) {
        there.Leave().Sleep(Pause);
        there.Today(After(day));
        there.ToHome();
      }
      return Brought(there);
    }();
    return brought;
  }
};

TEST_P(LeftOpen, ForFortyDaysItLosesNothing) {
  Client there;
  there.Today(Evening);
  there.ToHome();
  {
    const App::Scope scope(there.Game);
    ASSERT_TRUE(OpenByName(GetParam()));
  }
  there.By.Sleep(3);
  for (int day = 1; day <= Days; ++day) {
    there.Today(After(day)).Sleep(Pause);
    UserInfoModel& info = *there.The<UserManager>().GetUser().Info;
    ASSERT_EQ(info.CmCount(), 5) << day;
    info.cmCount = there.Account().Info.cmCount = 0;  // as if all advertisements had been watched
  }
  EXPECT_EQ(Brought(there), Expected());
}

// In the morning, the network of a computer that has slept is not back yet. The player must not be told, on any screen.
TEST(Morning, ANewDayWaitsForTheConnection) {
  for (const char* place : {"Mypage", "Gacha", "EventQuest", "ShopPopup", "PresentBoxPopup"}) {
    Client there;
    there.Today(Evening);
    there.ToHome();
    const App::Scope scope(there.Game);
    ASSERT_TRUE(OpenByName(place));
    there.By.Sleep(3);
    there.Server->Mishaps["*"] = Mishap::From("lost");
    there.Today("20260321070000").Sleep(30);
    EXPECT_FALSE(there.By.Sees("MessagePopup") || there.By.Sees("ConnectionErrorPopup")) << place;
    there.Server->Mishaps.clear();
    there.By.Sleep(20);
    EXPECT_FALSE(App::Get<Calendar>().IsOver()) << place;
  }
}

// A call for the new day fails, or for the new session. The player has not caused it and must not be told.
TEST(Morning, ANewDayBeginsDespiteFailedCalls) {
  for (const char* call : {"character/getUserData", "auth/getPhoneAccessToken"}) {
    Client there;
    there.Today(Evening);
    there.ToHome();
    there.Server->Mishaps[call] = Mishap::From("lost,times=2");
    there.Today("20260321200000").Sleep(1);
    EXPECT_FALSE(there.By.Sees("ConnectionErrorPopup")) << call;
    there.By.Wait("LoginBonusReceiveEffectPopup");
    EXPECT_TRUE(there.Server->Mishaps.empty()) << call;
  }
}

TEST(Morning, GiftsWaitUntilTheMenuIsClosed) {
  Client there;
  there.Today(Evening);
  there.ToHome().Tap("subMenuButton");
  there.Today("20260321000001").Sleep(5);
  EXPECT_TRUE(there.By.Sees("profileButton"));
  there.By.Tap("subMenuButton").Wait("LoginBonusReceiveEffectPopup");
}

// The new day's answers arrive at the moment when one event ends and the next one begins.
TEST(Morning, AnOpenListOfEventsShowsTheOneThatBegins) {
  Client there;
  there.Server->WonStory = 101;
  there.Today("20261231190000");
  there.ToHome().Sleep(4);
  there.Today("20261231235935");
  {
    const App::Scope scope(there.Game);
    Go(SceneNames::EventQuest);
  }
  there.By.Wait("こたつ船、流される").Sleep(40);
  EXPECT_TRUE(there.By.Sees("花火大会の準備"));
}

// The player's record arrives in several answers, here from two days.
TEST(Morning, ADayThatBeginsWhileThePlayerSignsInIsNotMissed) {
  Client there;
  there.Today(Evening);
  there.Server->Heard = [&](const std::string& call) {
    if (call == "item/getUserData" && there.Asked.back() != call) there.Server->SetDate("20260321120000");
    there.Asked.push_back(call);
  };
  there.ToHome().Sleep(3);
  EXPECT_EQ(std::ranges::count(there.Asked, "user/login"), 2);
}

// A changed team is saved when the player leaves the screen. The new day's record does not contain it yet.
TEST(Morning, ATeamThatIsBeingChangedStaysSo) {
  struct Case {
    const char* Line;
    bool IsLate = false;  // changed while the record is loaded, not before midnight
  };
  for (const auto& [line, isLate] : {Case{"delay=0.5"}, Case{"delay=0.5", true}, Case{"lost,times=1"}}) {
    Client there;
    there.Today(Evening);
    there.ToHome();
    const App::Scope scope(there.Game);
    Go(SceneNames::DeckFormation);
    there.By.Wait("resetButton").Tap("resetButton");
    if (!isLate) there.By.Tap("ConfirmPopup.okButton");
    there.Server->Mishaps["*"] = Mishap::From(line);
    there.Today("20260321000001");
    if (isLate) there.By.Tap("ConfirmPopup.okButton");
    there.By.Sleep(8).Back().Wait("userName");
    EXPECT_EQ(there.Account().Decks.at(0)->Slots.at(1).CharacterCd, "") << line << isLate;
  }
}

// Another device has signed in, and this device's session may have expired.
TEST(Morning, AGameThatWasLeftOpenSignsNobodyOut) {
  for (const char* later : {"20260321100000", "20260322190000"}) {
    Client there;
    there.Today(Evening);
    there.ToHome();
    there.Account().AccessToken = "another";
    there.Today(later).Sleep(Pause);
    EXPECT_EQ(there.Account().AccessToken, "another") << later;
    there.Asked.clear();
    there.By.Sleep(600);
    EXPECT_LT(there.Asked.size(), 40u) << later << ": it asks ever more rarely";
  }
}

// The server refuses the session, and then the connection fails while the game checks the reason.
TEST(Morning, AGameThatWasLeftOpenShowsNoConnectionError) {
  Client there;
  there.Today(Evening);
  there.ToHome();
  there.Account().AccessToken = "another";
  there.Server->Mishaps["auth/verifySession"] = Mishap::From("delay=4,times=1");
  there.Today("20260322190000").Sleep(1);
  there.Server->Mishaps["title/maintenance/update"] = Mishap::From("lost,times=1");
  there.By.Sleep(12);
  EXPECT_TRUE(there.Server->Mishaps.empty());
  EXPECT_FALSE(there.By.Sees("ConnectionErrorPopup"));
}

// The server's clock was ahead, and is set right while the player is at the title or plays.
TEST(Morning, AccountsSurviveACorrectionOfTheClock) {
  Client there;
  there.Today(Evening);
  there.ToHome();
  const std::string player = there.Account().UserId;
  for (const char* date : {"20260322190000", "20260320190000"}) {
    there.Leave().Sleep(Pause);
    there.Server->SetDate(date);
    there.ToHome();
    EXPECT_EQ(there.CountAccounts(), 1u);
  }
  // The change shows nothing during a fight, whose win counts. Some seconds later the other day begins with its gifts.
  for (const char* date : {"20260323190000", "20260322190000"}) {
    const App::Scope scope(there.Game);
    auto& battles = App::Get<BattleManager>();
    battles.Run(battles.StartBattle(1001, App::Get<UserManager>().GetUser().Decks.front()));
    there.By.Sleep(20);
    there.ReadGifts();
    const int before = there.Account().Info.Exp();
    there.Server->SetDate(date);
    battles.Run(battles.EndBattle({.EpisodeId = 1001, .DeckId = 1}, BattleResultStatus::Win, {}, {}));
    there.By.Sleep(1);
    EXPECT_FALSE(there.By.Sees("PopupMask")) << date;
    EXPECT_GT(there.Account().Info.Exp(), before) << date;
  }
  there.By.Sleep(20);
  there.ReadGifts();
  EXPECT_FALSE(there.By.Sees("PopupMask"));
}

INSTANTIATE_TEST_SUITE_P(Screens, LeftOpen,
                         testing::Values("Mypage", "CharacterList", "DeckFormation", "Gacha", "Guild", "League",
                                         "MissionPopup", "PresentBoxPopup", "ShopPopup", "UserConfigPopup"),
                         [](const auto& one) { return std::string(one.param); });

}  // namespace
