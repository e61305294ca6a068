// Training: cards gain experience, and nothing is paid twice.
#include <gtest/gtest.h>

#include "engine/base/format.h"
#include "engine/device/device.h"
#include "game/character/character_manager.h"
#include "game/character/players_cards.h"
#include "game/character/show/point_conversion.h"
#include "game/character/training_manager.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/player/user_manager.h"
#include "game/rewards/campaigns.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

std::string In(int seconds) {
  return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(seconds), ServerDateFormat);
}

struct Device : Notifications {
  std::string Scheduled;
  void Schedule(const std::string& text, std::chrono::seconds) override { Scheduled += text; }
  void CancelAll() override { Scheduled.clear(); }
};

struct TrainingTest : testing::Test {
  TrainingTest() {
    There.Server->SetDate("20260401190000");  // a Wednesday without campaigns
    There.ToHome();
  }
  Account& Player() { return There.Account(); }
  Client There;
  App::Scope Scope{There.Game};
  ::Player& By = There.By;
};

TEST_F(TrainingTest, SkippingCostsByTheHoursThatAreLeft) {
  struct Case {
    int Seconds, Cost;
  };
  for (const auto& [seconds, cost] : {Case{-60, 0}, Case{20 * 60, 10}, Case{2 * 3600 - 60, 10}, Case{2 * 3600 + 60, 10},
                                      Case{3 * 3600 + 5, 20}, Case{5 * 3600 + 1800, 30}}) {
    EXPECT_EQ(GetSkipCostCount(10, In(seconds)), cost) << seconds;
  }
  EXPECT_EQ(GetCurrentSkipCount({3, In(0)}), 3);
  EXPECT_EQ(GetCurrentSkipCount({3, In(-86400)}), 0) << "a new day";
  EXPECT_EQ(GetCurrentSkipCount({3, ""}), 3);
}

TEST_F(TrainingTest, ACardLeavesAndComesHomeStronger) {
  const int gold = Player().Info.Gold();
  Go(SceneNames::CharacterTraining);
  By.Wait("list[0]").Tap("list[0].cardSelectButton").Wait("characterItemListView[0]");
  By.Tap("characterItemListView[0]").Tap("startButton");
  There.Server->Mishaps["character/training/start"] = Mishap::From("lost,times=1");
  By.Tap("decisionButton").Wait("ConnectionErrorPopup").Tap("retryButton").Wait("remainTime");
  ASSERT_EQ(Player().Trainings.size(), 1u);
  EXPECT_EQ(Player().Info.Gold(), gold - 100) << "paid once, though the answer was lost";
  const std::string code = Player().Trainings[0].CharacterCd;
  const auto card = App::Get<UserManager>().GetUser().GetCharacter(code);
  EXPECT_TRUE(IsTraining(*card));
  EXPECT_NE(DefinePointConversion({card}).Warning.find("修行"), std::string::npos)
      << "selling it would end the training";
  const int exp = card->Exp;

  // An hour later, after another login.
  Player().Trainings[0].CompleteDate = In(-60);
  There.Leave();
  There.ToHome();
  Go(SceneNames::CharacterTraining);
  By.Wait("backBadge").Tap("list[0].completeButton").Wait("CharacterTrainingResultView.levelUp").Sleep(3);
  By.Tap("CharacterTrainingResultView.card").WaitGone("CharacterTrainingResultView.card");
  const auto grown = App::Get<UserManager>().GetUser().GetCharacter(code);
  EXPECT_EQ(grown->Exp, exp + 500);
  EXPECT_FALSE(IsTraining(*grown));
  EXPECT_TRUE(Player().Trainings.empty());
}

TEST_F(TrainingTest, TheDeviceRemindsOfWhatIsStillToCome) {
  const auto device = std::make_shared<Device>();
  There.Game.Provide<Notifications>(device);
  const auto reminders = [&] {
    There.Game.Minimised().Raise(true);
    const std::string scheduled = device->Scheduled;
    There.Game.Minimised().Raise(false);
    return scheduled;
  };
  const std::string code = PlayersCards().back()->ObjectCd;
  auto& trainings = App::Get<TrainingManager>();
  trainings.Run(trainings.Start(1, code));
  By.Sleep(1);
  EXPECT_EQ(reminders(), "修行完了！");
  auto& cards = App::Get<CharacterManager>();
  cards.Run(cards.RequestCharacterSell({code}));
  By.Sleep(1);
  EXPECT_EQ(reminders(), "") << "a sold card does not come home";
  Player().Info.UserCreditSet = UserCredit{.Unused = 4, .RecoveryDate = In(60)};
  App::Get<UserManager>().Run(App::Get<UserManager>().RequestRecord());
  By.Sleep(1);
  EXPECT_EQ(reminders(), "クレジットが全回復したよ！");
}

// A filter may hide the chosen card, which must not be sent then.
TEST_F(TrainingTest, TheChoiceEndsWhenTheListIsRearranged) {
  Go(SceneNames::CharacterTraining);
  By.Wait("list[0]").Tap("list[0].cardSelectButton").Wait("characterItemListView[0]");
  By.Tap("characterItemListView[0]").Wait("TrainingFooter.chosen");
  By.Tap("orderButton").WaitGone("TrainingFooter.chosen");
  By.Tap("characterItemListView[0]").Wait("TrainingFooter.chosen");
}

TEST_F(TrainingTest, CampaignsTeachMore) {
  struct Case {
    std::vector<int> Rates;
    int Exp;
  };
  const std::string later = In(60);
  for (const Case& one : {Case{{}, 100}, {{1500}, 150}, {{1500, 1200}, 270}, {{1333}, 134}, {{500}, 100}}) {
    std::string rows =
        Format(R"({{"campaign_id":99,"campaign_type":8,"campaign_value":9000,"release_at":"{0}"}})", later);
    for (const int rate : one.Rates)
      rows += Format(R"(,{{"campaign_id":{0},"campaign_type":8,"campaign_value":{0}}})", rate);
    ASSERT_TRUE(Update({{"m_campaign", "[" + rows + "]"}}));
    EXPECT_EQ(TrainingExpOf({.Exp = 100}, {}), one.Exp);
    EXPECT_EQ(TrainingCampaigns().empty(), one.Rates.empty());
  }
}

// Sends calls that only a manipulated client would send.
TEST_F(TrainingTest, TheServerRefusesWhatItsRulesForbid) {
  auto& trainings = App::Get<TrainingManager>();
  const std::string first = Player().Characters[0]->ObjectCd, second = Player().Characters[1]->ObjectCd;
  const auto start = [&](int area, const std::string& card) {
    trainings.Run(trainings.Start(area, card));
    By.Sleep(0.5f);
    if (By.Sees("MessagePopup")) By.Tap("MessagePopup.closeButton");
    return Player().Trainings.size();
  };
  EXPECT_EQ(start(2, first), 0u) << "locked";
  EXPECT_EQ(start(99, first), 0u);
  EXPECT_EQ(start(1, "somebody"), 0u);
  EXPECT_EQ(start(1, first), 1u);
  EXPECT_EQ(start(1, second), 1u) << "one card a place";
  const std::int64_t gems = Player().Info.TotalGem();
  trainings.Run(trainings.End(1, 2001));  // gold cannot skip a training
  By.Sleep(0.5f);
  EXPECT_EQ(Player().Trainings.size(), 1u);
  EXPECT_EQ(Player().Info.TotalGem(), gems);
}

}  // namespace
