// The rules of the shop, and the shop itself after several purchases.
#include <gtest/gtest.h>

#include "game/core/server_timer.h"
#include "game/flow/popups.h"
#include "game/flow/script.h"
#include "game/shop/shop_rules.h"
#include "server/gifts.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

using enum TimeEnums::Term;

struct ShopRules : testing::Test {
  ShopRules() { App::Get<ServerTimer>().SetServerTime("20240110120000"); }
  App Game{{.ByHand = true}};
  App::Scope Scope{Game};
};

TEST_F(ShopRules, ReleaseAProductByDateLevelQuestAndTimeSinceTheTutorial) {
  const Buyer newcomer{.Level = 5, .QuestSeries = 1001, .TutorialCompleteDate = "20240109130000"};
  const struct {
    ShopModel Shop;
    bool IsReleased;
  } cases[] = {{{}, true},
               {{.ReleaseAt = "20240110120000"}, false},
               {{.ReleaseAt = "20240110115959", .CloseAt = "20240110120001"}, true},
               {{.CloseAt = "20240110120000"}, false},
               {{.ShopOpenLevel = 5}, true},
               {{.ShopOpenLevel = 6}, false},
               {{.ShopOpenQuest = 1002}, false},
               {{.ShopOpenTime = 24}, true},
               {{.ShopOpenTime = 22}, false}};
  for (const auto& one : cases) EXPECT_EQ(IsReleased(one.Shop, newcomer), one.IsReleased) << one.Shop;
  EXPECT_FALSE(IsReleased({.ShopOpenTime = 24}, {})) << "the tutorial is not over";
  EXPECT_EQ(EndOfSale({.ShopOpenTime = 24}, newcomer), "20240110130000");
  EXPECT_EQ(EndOfSale({.ShopOpenTime = 24, .CloseAt = "20240110120000"}, newcomer), "20240110120000");
}

TEST_F(ShopRules, CountALimitInItsTerm) {
  ASSERT_TRUE(Update({{"m_shop_group", R"([{"shop_group_id": 8, "content_type": 5, "content_id": 80}])"}}));
  const UserPurchaseHistoryModel bought{.ShopId = 1, .Total = 7, .Weekly = 4, .Today = 1, .HalfDay = 0, .Hourly = 0};
  const struct {
    ShopModel Shop;
    std::set<int> Passes;
    int Left;
    bool IsSoldOut;
  } cases[] = {{{.ShopId = 1, .PurchaseLimit = 3, .PurchaseLimitTerm = Day}, {}, 2, false},
               {{.ShopId = 1, .PurchaseLimit = 3, .PurchaseLimitTerm = Hour}, {}, 3, false},
               {{.ShopId = 1, .PurchaseLimit = 3, .PurchaseLimitTerm = Week}, {}, -1, true},
               {{.ShopId = 1, .PurchaseLimit = 3}, {}, -4, true},
               {{.ShopId = 1, .PurchaseLimit = 0}, {}, 1, false},
               {{.ShopId = 1}, {}, 1, false},
               {{.ShopId = 2, .PurchaseLimit = 3}, {}, 3, false},
               {{.ShopId = 1, .ShopGroupId = 8, .PurchaseLimit = 1, .PurchaseLimitTerm = Expired}, {80}, 0, true},
               {{.ShopId = 1, .ShopGroupId = 8, .PurchaseLimit = 1, .PurchaseLimitTerm = Expired}, {}, 1, false}};
  for (const auto& one : cases) {
    const Buyer buyer{.Bought = {{1, bought}}, .LoginBonuses = one.Passes};
    EXPECT_EQ(RemainingLimitCount(one.Shop, buyer), one.Left) << one.Shop;
    EXPECT_EQ(IsUnderLimited(one.Shop, buyer), one.IsSoldOut) << one.Shop;
  }
}

TEST_F(ShopRules, AnOfferReplacesItsProductWhileItLasts) {
  ASSERT_TRUE(Update({{"m_shop", R"([{"shop_id": 1, "display_type": 1, "display_num": 10},
                                      {"shop_id": 2, "display_type": 1, "display_num": 20, "display_override": 1,
                                       "purchase_limit": 1},
                                      {"shop_id": 3, "display_type": 1, "display_num": 30, "purchase_limit": 1},
                                      {"shop_id": 4, "display_type": 1, "shop_open_level": 4}])"}}));
  const auto list = [](const std::vector<const ShopModel*>& shops) {
    std::vector<int> ids;
    for (const ShopModel* shop : shops) ids.push_back(shop->ShopId);
    return ids;
  };
  Buyer buyer;
  EXPECT_EQ(list(GetReleasedSortedShops(ShopModel::DisplayTypes::Gem, buyer)), (std::vector{3, 2}));
  for (const int id : {2, 3}) buyer.Bought[id] = {.ShopId = id, .Total = 1};
  EXPECT_EQ(list(GetReleasedSortedShops(ShopModel::DisplayTypes::Gem, buyer)), (std::vector{1, 3}));
  EXPECT_EQ(list(GetLiberatedMdShops(5, 3)), std::vector{4});
  EXPECT_TRUE(GetLiberatedMdShops(5, 5).empty());
}

TEST_F(ShopRules, AskForTheAgeEachMonthUntilTwenty) {
  using enum ShopEnums::PurchaseAgeLimitType;
  EXPECT_TRUE(NeedUpdateAgeLimit({}));
  EXPECT_TRUE(NeedUpdateAgeLimit(PurchaseLimit{NONE, "20240110000000"}));
  EXPECT_FALSE(NeedUpdateAgeLimit(PurchaseLimit{MEDIUM, "20240101000000"}));
  EXPECT_TRUE(NeedUpdateAgeLimit(PurchaseLimit{MEDIUM, "20231231235959"}));
  EXPECT_FALSE(NeedUpdateAgeLimit(PurchaseLimit{UNLIMITED, "20200101000000"}));
}

TEST(Shop, SellsGemsAPackAndAPass) {
  Client there;
  PlayScript(there.Game, ContentFolder().parent_path() / "tests/tours/10-shop.txt", "");
  const Account& player = there.Account();
  EXPECT_EQ(player.Info.PaidGem(), 70 + 40);
  EXPECT_EQ(Owned(player, {ContentType::Item, 6004, 0}), 3 + 5) << "the pack";
  const auto isPass = [](const auto& bonus) { return bonus->LoginBonusId == 8 && bonus->TotalReceivedDay == 1; };
  EXPECT_EQ(std::ranges::count_if(player.LoginBonuses, isPass), 1);
}

TEST(Shop, OpensWhenGemsForAnotherFightAreMissing) {
  Client there;
  there.ToHome();
  const App::Scope scope(there.Game);
  Account& player = there.Account();
  player.Info.freeGem = 0;
  const DateTime soon = App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::hours(1);
  player.Info.UserCreditSet = UserCredit{.Unused = 1, .RecoveryDate = FormatDate(soon, ServerDateFormat)};
  there.Leave();
  there.ToHome();
  OpenPopup("CreditAddPopup");
  there.By.Wait("星晶が足りません。").Tap("購入する").Wait("ShopPopup");
  there.By.Tap("ShopPopup.list[0].products[0].purchaseButton").Wait("over20AgeButton");
  there.By.Tap("over20AgeButton").Tap("ConfirmPopup.okButton").Wait("ShopPurchaseConfirmPopup");
  there.By.Tap("ShopPurchaseConfirmPopup.purchaseButton").Wait("receiveButton").Tap("receiveButton");
  there.By.Wait("ContentContextsPopup").Tap("ContentContextsPopup.closeButton");
  there.By.Back().WaitGone("ShopPopup").Wait("クレジットを1つ、またはすべて回復する");
}

}  // namespace
