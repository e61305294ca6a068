// Changes to the account and the cards, through the managers and a real server.
#include <gtest/gtest.h>

#include "engine/device/store.h"
#include "game/character/character_manager.h"
#include "game/character/show/point_conversion.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/net/login.h"
#include "game/player/credit_controller.h"
#include "game/player/item_manager.h"
#include "game/player/show/credit_add_popup.h"
#include "game/player/user_manager.h"
#include "server/credits.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

using namespace std::chrono_literals;

struct AccountTest : testing::Test {
  AccountTest() { There.ToHome(); }
  Account& Player() { return There.Account(); }

  // Runs a request and returns its answer. Closes dialogs in the meantime.
  template <class Result>
  Result Done(Task<Result> (*ask)()) {
    std::optional<Result> result;
    Asker.Run(Keep(ask(), &result));
    for (int i = 0; i < 300 && !result; ++i) {
      if (There.By.Sees("MessagePopup")) There.By.Tap("closeButton").WaitGone("MessagePopup");
      There.By.Sleep(0.1f);
    }
    EXPECT_TRUE(result);
    return result.value_or(Result());
  }
  template <class Result>
  static Task<> Keep(Task<Result> task, std::optional<Result>* result) {
    *result = co_await std::move(task);
  }

  // Compares client and server.
  void ExpectTheSame() {
    const UserModel& user = App::Get<UserManager>().GetUser();
    EXPECT_EQ(user.Info->userName, Player().Info.userName);
    EXPECT_EQ(user.Info->Gold(), Player().Info.Gold());
    EXPECT_EQ(user.Info->TotalGem(), Player().Info.TotalGem());
    const auto sorted = [](auto list, auto key) {
      std::ranges::sort(list, {}, [&](const auto& entry) { return std::invoke(key, *entry); });
      return ToJson(list);
    };
    EXPECT_EQ(sorted(*user.Characters, &UserCharacterModel::ObjectCd),
              sorted(Player().Characters, &UserCharacterModel::ObjectCd));
    EXPECT_EQ(sorted(*user.Items, &UserItemModel::ItemId), sorted(Player().Items, &UserItemModel::ItemId));
    EXPECT_EQ(ToJson(user.Decks), ToJson(Player().Decks));
  }

  Client There;
  App::Scope Scope{There.Game};
  Manager Asker;
};

TEST_F(AccountTest, ClientAndServerAgreeOnEveryChange) {
  EXPECT_EQ(Done<int>([] { return App::Get<UserManager>().RequestUpdateName("とてもとても長すぎる名前"); }), 28002);
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->UserName(), "ホシ");
  EXPECT_EQ(App::Get<SaveStore>().GetText("ES_UserName"), "ホシ");
  EXPECT_EQ(Done<int>([] { return App::Get<UserManager>().RequestUpdateName("ツキ"); }), 1000);
  EXPECT_EQ(App::Get<SaveStore>().GetText("ES_UserName"), "ツキ");
  ExpectTheSame();

  // All five credits are used.
  const DateTime end = App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(5 * GetCreditRecoveryTime());
  Player().Info.UserCreditSet = UserCredit{.RecoveryDate = FormatDate(end, ServerDateFormat)};
  Done<bool>([] { return App::Get<UserManager>().RequestRecoveryCreditByGem(1); });
  auto& credits = App::Get<CreditController>();
  EXPECT_EQ(credits.GetCurrentUserCredit().Unused, 1);
  EXPECT_TRUE(Done<bool>([] { return App::Get<CreditController>().RecoverCreditByGem(); }));
  EXPECT_TRUE(Done<bool>([] { return App::Get<UserManager>().RequestRecoveryCreditByCmWatch(); }));
  EXPECT_TRUE(Done<bool>([] { return App::Get<CreditController>().RecoverCreditByItem(3001); }));
  EXPECT_EQ(credits.GetCurrentUserCredit().Unused, 4);
  EXPECT_TRUE(Done<bool>([] { return App::Get<CreditController>().RecoverCreditAllByGemUse(); }));
  EXPECT_FALSE(Done<bool>([] { return App::Get<CreditController>().RecoverCreditByGem(); })) << "all are back";
  EXPECT_FALSE(credits.CanYouPlayBattleBy(6, false));
  EXPECT_TRUE(Done<bool>([] { return App::Get<CreditController>().RecoverCreditByItem(3002); }));
  EXPECT_TRUE(credits.CanYouPlayBattleBy(0, true));
  ExpectTheSame();

  // Skills are raised with a card and with an item, a limit is broken, cards are sold.
  const int cards = int(Player().Characters.size());
  EXPECT_TRUE(Done<std::optional<UserSkillFortifyModel>>([] {
                return App::Get<CharacterManager>().SkillFortifiedByCharacter("c9", {"c6"});
              })->IsSucceeded);
  const int item =
      App::Get<UserManager>().GetUser().GetCharacter("c9")->Rarity() == CharacterEnums::Rarity::R ? 6002 : 6003;
  EXPECT_EQ(item, 6002);
  EXPECT_EQ(Done<std::optional<UserSkillFortifyModel>>([] {
              return App::Get<CharacterManager>().SkillFortifiedByItem("c9", 6002, 2);
            })->IncreasedLevel,
            2);
  EXPECT_FALSE(Done<bool>([] { return App::Get<CharacterManager>().LimitBreakPanelCompleted("c9", 1); }));
  auto& panels = FindBy(Player().Characters, &UserCharacterModel::ObjectCd, "c9")->LimitBreakPanels;
  for (int panel = 1; panel <= 9; ++panel) panels.push_back({1, panel, 9, 9});
  EXPECT_TRUE(Done<bool>([] { return App::Get<CharacterManager>().LimitBreakPanelCompleted("c9", 1); }));
  EXPECT_TRUE(Done<bool>([] { return App::Get<CharacterManager>().ChangeCharacterProtected("c7"); }));
  EXPECT_FALSE(Done<bool>([] { return App::Get<CharacterManager>().RequestCharacterSell({"c7"}); })) << "it is locked";
  const auto& user = App::Get<UserManager>().GetUser();
  const int promised = DefinePointConversion({user.GetCharacter("c8"), user.GetCharacter("c5")}).AfterPoint;
  EXPECT_TRUE(Done<bool>([] { return App::Get<CharacterManager>().RequestCharacterSell({"c8", "c5"}); }));
  EXPECT_EQ(Owned(ItemConst::ExchangePoint), promised);
  EXPECT_EQ(int(Player().Characters.size()), cards - 3);
  ExpectTheSame();

  // The next player on this device sees nothing of this account.
  There.Leave();
  App::Get<SaveStore>().Clear();
  App::Get<Preferences>().Clear();
  App::Get<AuthManager>().Reset();
  There.ToHome();
  EXPECT_EQ(There.CountAccounts(), 2u);
  EXPECT_EQ(int(App::Get<UserManager>().GetUser().Characters->size()), cards);
  EXPECT_EQ(App::Get<CreditController>().GetCurrentUserCredit().SubscriptionItemId, -1);
  ExpectTheSame();
}

// A ticket lasts longer than a credit is in use. The end of each fight reports the ticket's current state.
TEST_F(AccountTest, APlayerWithATicketSeesCreditsComeBackOneByOne) {
  const auto in = [](int seconds) {
    return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(seconds), ServerDateFormat);
  };
  Player().Info.UserCreditSet = UserCredit{.Unused = 4,
                                           .InUsed = 1,
                                           .SubscriptionItemId = ItemConst::PlaySubscription,
                                           .ReleaseDate = in(-60),
                                           .FinishDate = in(3600)};
  const App::Scope rules(There.Server->Rules());
  ASSERT_TRUE(StartQuestWithCredits(Player(), 0));
  const UserCredit told = Player().Info.UserCreditSet->Copy();
  EXPECT_EQ(std::tuple(told.Unused, told.InUsed, told.Used), std::tuple(4, 0, 1));
}

// The player is not asked when nothing has to be paid, or when there is nothing to pay with.
TEST_F(AccountTest, AQuestAsksForTheCreditsThatItTakes) {
  const auto in = [](std::chrono::seconds time) {
    return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + time, ServerDateFormat);
  };
  const std::chrono::seconds one(GetCreditRecoveryTime());
  const struct {
    const char* Name;
    UserCredit Held;
    const char* Opens;
  } cases[] = {
      {"all are there", {.Unused = UserCredit::Capacity}, "CreditConfirmPopup"},
      {"none is there", {.Unused = 0, .RecoveryDate = in(one * UserCredit::Capacity - 5s)}, "CreditAddPopup"},
      {"a ticket pays",
       {.Unused = 5, .SubscriptionItemId = ItemConst::PlaySubscription, .FinishDate = in(5h)},
       "nothing"},
  };
  for (const auto& row : cases) {
    Player().Info.UserCreditSet = row.Held;
    App::Get<UserManager>().Run(App::Get<UserManager>().RequestRecord());
    There.By.Settle();
    App::Get<PopupManager>().Run(AgreeToCredits(0));
    There.By.Settle();
    const PopupWindowBase* top = App::Get<PopupManager>().Top();
    EXPECT_EQ(top ? top->Name() : "nothing", row.Opens) << row.Name;
    App::Get<PopupManager>().CloseAndDestroyAllPopup();
  }
}

struct CreditTest : testing::Test {
  CreditTest() {
    App::Get<ServerTimer>().SetServerTime("20240110120000");
    Update({{"m_user_rank", R"([{"user_rank":1,"credit_aqcuire_time":600}])"}});
  }
  static std::string In(int seconds) {
    return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(seconds), ServerDateFormat);
  }
  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(CreditTest, TimesAndSteps) {
  struct Case {
    UserCredit Sent;
    int Unused, InUsed, Used, Remain;
  };
  const Case cases[] = {
      {{.Unused = 2}, 5, 0, 0, 0},                              // nothing recovers
      {{.Unused = 2, .RecoveryDate = In(1500)}, 2, 0, 3, 300},  // the first in the queue
      {{.Unused = 2, .RecoveryDate = In(100)}, 2, 0, 3, -1100},
      {{.Unused = 3, .InUsed = 1, .ReleaseDate = In(-1)}, 5, 0, 0, 0},                              // already free
      {{.Unused = 3, .InUsed = 1, .RecoveryDate = In(200), .ReleaseDate = In(-1)}, 3, 0, 2, -400},  // and used since
      {{.Unused = 3, .InUsed = 2, .ReleaseDate = In(60)}, 4, 1, 0, 0},  // at most one is in use
      {{.Unused = 9, .RecoveryDate = In(60)}, 5, 0, 0, 0},
  };
  for (const Case& one : cases) {
    const UserCredit credit = one.Sent.Copy();
    EXPECT_EQ(std::tuple(credit.Unused, credit.InUsed, credit.Used, credit.RemainSec()),
              std::tuple(one.Unused, one.InUsed, one.Used, one.Remain))
        << one.Sent;
  }
  UserCredit credit = UserCredit{.Unused = 3, .InUsed = 1, .RecoveryDate = In(200), .ReleaseDate = In(60)}.Copy();
  credit.OnEndCreditUse();
  EXPECT_EQ(credit.RecoveryDate, In(800));
  credit.OnEndRecovered();
  credit.OnEndRecovered();
  EXPECT_TRUE(credit.RecoveryDate.empty());
  credit.OnEndRecovered();
  EXPECT_EQ(credit.Unused, 5);
  const UserCredit ticket = UserCredit{.FinishDate = In(60)}.Copy();
  EXPECT_EQ(ticket.SubscriptionItemId, -1);
}

// The server's state is as old as the player's last call.
TEST_F(CreditTest, AQuestTakesWhatIsThere) {
  struct Case {
    const char* Name;
    UserCredit Held;
    int Cost;
    bool Starts;
    int Unused, InUsed, Used, Remain;
  };
  for (const Case& one : {
           Case{"the first quest puts one in use", {}, 0, true, 4, 1, 0, 0},
           Case{"the next ones are free", {.Unused = 4, .InUsed = 1, .ReleaseDate = In(60)}, 0, true, 4, 1, 0, 0},
           Case{"but for their own cost", {.Unused = 4, .InUsed = 1, .ReleaseDate = In(60)}, 2, true, 2, 1, 2, 600},
           Case{"none is left", {.RecoveryDate = In(2500)}, 0, false, 0, 0, 5, 100},
           Case{"one has come back since", {.RecoveryDate = In(2400)}, 0, true, 0, 1, 4, 600},
           Case{"so have all", {.RecoveryDate = In(-1)}, 0, true, 4, 1, 0, 0},
           Case{"the used one waits", {.Unused = 4, .InUsed = 1, .ReleaseDate = In(-200)}, 0, true, 3, 1, 1, 400},
           Case{"a ticket pays for all",
                {.SubscriptionItemId = 3002, .RecoveryDate = In(2500), .FinishDate = In(9)},
                2,
                true,
                0,
                0,
                5,
                100},
       }) {
    Account player;
    player.Info.UserCreditSet = one.Held;
    EXPECT_EQ(StartQuestWithCredits(player, one.Cost), one.Starts) << one.Name;
    const UserCredit now = CreditsNow(player);
    EXPECT_EQ(std::tuple(now.Unused, now.InUsed, now.Used, now.RemainSec()),
              std::tuple(one.Unused, one.InUsed, one.Used, one.Remain))
        << one.Name;
  }
}

}  // namespace
