// Exchanging medals: what the shops allow, and what the server refuses.
#include <gtest/gtest.h>

#include "game/collection/exchange_manager.h"
#include "game/collection/show/exchange_shop_popup.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/flow/popups.h"
#include "game/player/item_manager.h"
#include "game/social/friend_manager.h"
#include "server/gifts.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

using enum TimeEnums::Term;

struct ExchangeTest : testing::Test {
  ExchangeTest() { There.ToHome(); }
  Account& Player() { return There.Account(); }
  std::int64_t Has(int item) { return Owned(Player(), {ContentType::Item, item, 0}); }
  // Sends a call that the shop's screen would not send.
  int Ask(int shop, int product, const std::string& units, const char* call = "exchange/exchange") {
    const std::map<std::string, std::string> form{{"exchangeShopId", std::to_string(shop)},
                                                  {"exchangeShopProductId", std::to_string(product)},
                                                  {"exchangeUnit", units},
                                                  {"gemCount", "20"},
                                                  {"cardFrameAdd", "10"}};
    CallContext context{*There.Server, Player(), form};
    PlayerEndpoints().at(call)(context);
    return context.Status;
  }
  void At(const char* now) { App::Get<ServerTimer>().SetServerTime(now); }

  Client There;
  App::Scope Scope{There.Game};
};

// Every product opens its details when it is held.
TEST_F(ExchangeTest, HeldProductsShowTheirDetails) {
  OpenPopup("ExchangeShopPopup");
  There.By.Hold("ExchangeShopElementItem.picture").Wait("ItemDetailPopup");
  There.By.Back().Hold("ExchangeShopGreatItem.card").Wait("CharacterDetailView");
}

// The confirmation says "5,000 → 2,000", and that must be the result.
TEST_F(ExchangeTest, TheConfirmationShowsTheRemainingMedals) {
  Player().Info.gold = 900000;
  There.Leave();
  auto& by = There.ToHome();
  OpenPopup("ExchangeShopPopup");
  by.Tap("ExchangeShopPopup.exchangeShopGroupTabView[1].button");
  by.Tap("ExchangeShopPopup.exchangeShopElementView[0].items[1].exchangeButton");
  by.Tap("ExchangeShopConfirmPopup.addButton").Tap("ExchangeShopConfirmPopup.addButton");
  const std::string promise = by.Read("ExchangeShopConfirmPopup.have"), arrow = "→ ";
  by.Tap("ExchangeShopConfirmPopup.ok").Wait("ContentContextsPopup").Back();
  EXPECT_EQ(by.Read("ExchangeShopPopup.medals"), promise.substr(promise.find(arrow) + arrow.size()));
}

// Else they would pile up once all that is limited has been bought.
TEST_F(ExchangeTest, MedalsCanAlwaysBeSpent) {
  std::map<int, bool> isWanted;
  for (const ExchangeShopModel& shop : ExchangeShopMap) {
    for (const ExchangeShopProductModel& ware : ExchangeShopProductMap.Find(shop.ExchangeShopId))
      isWanted[shop.MedalId] |= ware.ExchangeLimit < 0 && ware.TriggerPvpRank < 0;
  }
  isWanted.erase(ItemConst::MarkaId);  // cards grow with it
  for (const auto& [medal, wanted] : isWanted) EXPECT_TRUE(wanted) << ItemMap.OrFirst(medal).ItemName;
}

TEST_F(ExchangeTest, LimitsBeginAnewInTheirTerm) {
  ASSERT_TRUE(Update({{"m_exchange_shop_product", R"([
      {"exchange_shop_product_id": 1, "exchange_limit": 3, "exchange_limit_term": 1, "medal_count": 5},
      {"exchange_shop_product_id": 2, "exchange_limit": 3, "exchange_limit_term": 2, "medal_count": 5},
      {"exchange_shop_product_id": 3, "exchange_limit": 3, "exchange_limit_term": 3, "medal_count": 5},
      {"exchange_shop_product_id": 4, "exchange_limit": 3, "exchange_limit_term": 4, "medal_count": 5},
      {"exchange_shop_product_id": 5, "exchange_limit": 3, "exchange_limit_term": 5, "medal_count": 5},
      {"exchange_shop_product_id": 6, "exchange_limit": 3, "exchange_limit_term": 6, "medal_count": 5},
      {"exchange_shop_product_id": 7, "exchange_limit": -1, "medal_count": 5},
      {"exchange_shop_product_id": 8, "exchange_limit": 1, "medal_count": 0}])"}}));
  const struct {
    int Product, Count;
    const char *Last, *Now;
    int Left;
  } cases[] = {{1, 3, "20240110105959", "20240110110000", 3},  {1, 3, "20240110110000", "20240110115959", 0},
               {2, 2, "20240110103000", "20240110115900", 1},  {2, 2, "20240110103000", "20240110120000", 3},
               {3, 3, "20240109235959", "20240110000000", 3},  {3, 3, "20240110000000", "20240110235959", 0},
               {4, 3, "20240113235959", "20240114000000", 3},  {4, 3, "20240107000000", "20240113235959", 0},
               {5, 3, "20240131235959", "20240201000000", 3},  {5, 4, "20240101000000", "20240131235959", 0},
               {6, 3, "20240101000000", "20300101000000", 0},  {3, 3, "", "20240110000000", 0},
               {7, 99, "20240110000000", "20240110000000", -1}};
  for (const auto& one : cases) {
    At(one.Now);
    const UserExchangeProductModel product{
        .ProductId = one.Product, .ExchangedCount = one.Count, .LastExchangeDate = one.Last};
    EXPECT_EQ(GetExchangeableCount(product), one.Left) << one.Product << " " << one.Now;
    EXPECT_EQ(CanYouExchange(product), one.Left != 0) << one.Product << " " << one.Now;
  }
  EXPECT_TRUE(CanYouExchange({.ProductId = 8, .ExchangedCount = 1})) << "what is free is always offered";
}

TEST_F(ExchangeTest, NobodyGetsWhatIsNotForSaleOrPaid) {
  const struct {
    int Shop, Product;
    const char* Units;
    int Status;
  } cases[] = {{10, 1002, "0", Status::NotMatchCondition},
               {10, 1002, "-5", Status::NotMatchCondition},
               {10, 1002, "2", Status::NotEnoughMedals},
               {10, 1002, "31", Status::LimitCountError},
               {8, 801, "4611686018427387905", Status::NotEnoughMedals},
               {8, 1002, "1", Status::NotMatchCondition},
               {3, 302, "1", Status::NotMatchCondition},
               {3000001, 3000001, "1", Status::NotMatchCondition},
               {10, 99999, "1", Status::NotMatchCondition}};
  for (const auto& one : cases) {
    EXPECT_EQ(Ask(one.Shop, one.Product, one.Units), one.Status) << one.Product << " × " << one.Units;
  }
  EXPECT_EQ(Has(2001), 5000);
  EXPECT_EQ(Has(5001), 5);
  EXPECT_EQ(Has(6003), 5);
}

TEST_F(ExchangeTest, WhatIsLimitedComesOnceUntilTheNextTerm) {
  At("20270110120000");
  Player().Info.gold = 1000000;
  EXPECT_EQ(Ask(10, 1002, "30"), Status::Success);
  EXPECT_EQ(Ask(10, 1002, "1"), Status::LimitCountError);
  EXPECT_EQ(Ask(10, 1003, "2"), Status::LimitCountError);
  EXPECT_EQ(Ask(10, 1003, "1"), Status::Success);
  EXPECT_EQ(Has(2001), 1000000 - 30 * 3000 - 50000);
  At("20270201000000");
  EXPECT_EQ(Ask(10, 1002, "1"), Status::Success);
  EXPECT_EQ(Ask(10, 1003, "1"), Status::LimitCountError);
  EXPECT_EQ(Has(5001), 5 + 31);
  // An item that the player already has from elsewhere cannot be bought.
  Player().CustomizeItems.push_back(std::make_shared<UserCustomizeItem>(UserCustomizeItem{.CustomizeItemId = 21}));
  EXPECT_EQ(Ask(10, 1004, "1"), Status::LimitCountError);
}

TEST_F(ExchangeTest, ACardWithoutRoomWaitsInThePresentBox) {
  const std::map<std::string, std::string> form;
  CallContext context{*There.Server, Player(), form};
  UserResponse told;
  Give(context, {ContentType::Item, 4004, 600}, told);
  Player().Info.LimitCount->Character = int(Player().Characters.size());
  const std::size_t presents = Player().Presents.size(), cards = Player().Characters.size();
  There.By.Tap("exchangeShopButton").Wait("ExchangeShopPopup");
  There.By.Tap("great.exchangeButton").Wait("ExchangeShopConfirmPopup");
  There.By.Tap("ExchangeShopConfirmPopup.ok").Wait("ExchangeShopResultPopup");
  EXPECT_EQ(Player().Presents.size(), presents + 1);
  EXPECT_EQ(Player().Characters.size(), cards);
  EXPECT_EQ(There.By.Tap("ExchangeShopResultPopup.closeButton").Read("medals"), "100");
  EXPECT_EQ(There.By.Read("great.itemName"), "煙管オボロ") << "the next one is praised now";
}

TEST_F(ExchangeTest, OnlyCardsWithoutRoomWaitInThePresentBox) {
  const std::size_t presents = Player().Presents.size(), cards = Player().Characters.size();
  Player().Info.LimitCount->Character = int(cards) + 1;
  Player().Items.push_back(std::make_shared<UserItemModel>(UserItemModel{.ItemId = 4006, .Count = 360}));
  EXPECT_EQ(Ask(7, 701, "3"), Status::Success);
  EXPECT_EQ(Player().Characters.size(), cards + 1);
  ASSERT_EQ(Player().Presents.size(), presents + 2);
  EXPECT_EQ(Player().Presents.back()->ContentAmount, 1);
}

TEST_F(ExchangeTest, MedalsFromOneShopCanBeSpentInAnother) {
  auto& manager = App::Get<ExchangeManager>();
  const auto medals = [&](int shop) {
    return FindBy(manager.GetUserExchangeModels(), &UserExchangeModel::ShopId, shop)->Medals;
  };
  const std::int64_t silver = medals(8), gold = medals(9);
  manager.Run(manager.Exchange(8, 801, 1));
  There.By.Settle();
  EXPECT_EQ(medals(8), silver - 4);
  EXPECT_EQ(medals(9), gold + 1);
  EXPECT_EQ(Has(6004), gold + 1);
  const auto refusal = ValidateBeforeExchangeRequest(8, 801);
  ASSERT_TRUE(refusal);
  EXPECT_STREQ(refusal->Title, "アイテム不足");
}

TEST_F(ExchangeTest, MedalsFromFriendsCanBeSpent) {
  Player().Info.Friend.emplace().Coin = {.DepositAmount = 300, .Amount = 10};
  auto& friends = App::Get<FriendManager>();
  friends.Run(friends.GetFriendData());
  There.By.Settle();
  auto& popups = App::Get<PopupManager>();
  popups.Run(OpenExchangeShop(5000001));
  There.By.Wait("ExchangeShopPopup");
  EXPECT_EQ(There.By.Read("ExchangeShopPopup.medals"), "310");
  There.By.Tap("exchangeShopElementView[0].items[0].exchangeButton").Wait("ExchangeShopConfirmPopup");
  There.By.Tap("ExchangeShopConfirmPopup.ok").Wait("ContentContextsPopup");
  EXPECT_EQ(There.By.Tap("ContentContextsPopup.closeButton").Read("ExchangeShopPopup.medals"), "160");
  EXPECT_EQ(friends.FriendMedalAmount(), 160);
  EXPECT_EQ(Has(ItemConst::FriendMedal), 160);
}

TEST_F(ExchangeTest, ARankOpensItsShops) {
  const auto count = [](int rank, int before) { return GetLiberatedMExchangeShopsBy(rank, before).size(); };
  EXPECT_EQ(count(111, 84), 1u);
  EXPECT_EQ(count(112, 111), 0u);
  EXPECT_EQ(count(84, 3), 0u);
}

}  // namespace
