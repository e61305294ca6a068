// Purchases with money: whatever fails at any point, the product is delivered once, or is never charged.
#include <gtest/gtest.h>

#include "engine/ui/button.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/flow/popups.h"
#include "game/net/login.h"
#include "game/player/user_manager.h"
#include "game/shop/shop_manager.h"
#include "game/shop/store_receipt.h"
#include "tests/flow/client.h"
#include "tests/folder.h"

namespace {

constexpr int SeventyGems = 2, FeastSack = 4, MonthsPass = 8;

// A player on this device. The program can be ended at any moment and started again.
struct Customer {
  Customer() { Start(); }
  void Start() {
    There.reset();
    There = std::make_unique<Client>(Data.Path, World.Path);
    There->ToHome();
  }
  Player& By() { return There->By; }
  // Opens the payment window of a product.
  void Choose() {
    const App::Scope scope(There->Game);
    OpenPopup("ShopPopup");
    By().Wait("ShopPopup").Tap("ShopPopup.list[1].products[0].purchaseButton");
    if (By().Sees("ShopAgeConfirmPopup")) {
      By().Tap("over20AgeButton").Tap("ConfirmPopup.okButton").Wait("ShopPurchaseConfirmPopup");
    }
    By().Tap("ShopPurchaseConfirmPopup.purchaseButton");
  }
  void Answer(const char* button) { By().Wait("PaymentPopup").Tap(button); }
  void Close(const char* popup) { By().Wait(popup).Tap(std::string(popup) + ".closeButton"); }
  void Wrong(const char* call, const char* what) { There->Server->Mishaps[call] = Mishap::From(what); }
  std::size_t Open() {
    const App::Scope scope(There->Game);
    return App::Get<IAPManager>().GetPendingProducts().size();
  }
  std::int64_t PaidGems() { return There->Account().Info.PaidGem(); }

  Folder Data, World;
  std::unique_ptr<Client> There;
};

const char* Refused = "code=10033,body=\x80";  // the server refuses the purchase

struct Case {
  const char* Name;
  void (*Happens)(Customer&);
  int Delivered;
  const char* Call = "";  // the call that fails at first
  const char* What = "";
};
void PrintTo(const Case& one, std::ostream* out) { *out << one.Name; }

void Pay(Customer& who) {
  who.Choose();
  who.Answer("payButton");
}
// The store is paid, but the server does not know yet.
void OnlyPay(Customer& who) {
  who.Choose();
  const float rest = std::exchange(who.By().Rest, 0.0f);
  who.Answer("payButton");
  while (who.Open() == 0) who.There->Game.Step(1.0f / 30);
  who.By().Rest = rest;
}
void PayAndReceive(Customer& who) {
  Pay(who);
  who.Close("ContentContextsPopup");
}
// Taps through all windows without waiting for their animations.
void PayInHaste(Customer& who) {
  const App::Scope scope(who.There->Game);
  OpenPopup("ShopPopup");
  for (const char* part : {"ShopPopup.list[1].products[0].purchaseButton", "over20AgeButton", "ConfirmPopup.okButton",
                           "ShopPurchaseConfirmPopup.purchaseButton", "PaymentPopup.payButton"}) {
    who.By().Wait(part);
    auto* button = dynamic_cast<Button*>(who.By().Find(part));
    ASSERT_TRUE(button) << part;
    for (int i = 0; i < 3; ++i) button->Tap();
  }
  who.Close("ContentContextsPopup");
  who.By().Sleep(1);
  EXPECT_FALSE(who.By().Sees("PaymentPopup") || who.By().Sees("ShopPurchaseConfirmPopup"));
}
// The player reads about each failed connection and tries again.
void PayOverABrokenLine(Customer& who) {
  const App::Scope scope(who.There->Game);
  OpenPopup("ShopPopup");
  for (int i = 0; i < 60 && !who.By().Sees("ContentContextsPopup"); ++i) {
    for (const char* button : {"ConnectionErrorPopup.retryButton", "PaymentPopup.payButton", "ConfirmPopup.okButton",
                               "ShopPurchaseConfirmPopup.purchaseButton", "over20AgeButton",
                               "ShopPopup.list[1].products[0].purchaseButton"}) {
      if (!who.By().Sees(button)) continue;
      who.By().Tap(button);
      break;
    }
    who.By().Sleep(1);
  }
  who.Close("ContentContextsPopup");
}

class Purchases : public testing::TestWithParam<Case> {};

TEST_P(Purchases, AreDeliveredOnceOrNotCharged) {
  const Case& one = GetParam();
  Customer who;
  if (*one.Call) who.Wrong(one.Call, one.What);
  one.Happens(who);
  who.Start();
  who.By().Sleep(1);
  EXPECT_EQ(who.PaidGems(), 70 * one.Delivered);
  EXPECT_EQ(who.Open(), 0u) << "nothing is left to settle";
  const App::Scope scope(who.There->Game);
  OpenPopup("ShopPopup");
  who.By().Wait("ShopPopup");
  const auto bought = App::Get<ShopManager>().Buyer().Bought;
  EXPECT_EQ(bought.contains(SeventyGems) ? bought.at(SeventyGems).Total : 0, one.Delivered)
      << "what the server charged";
}

const Case Cases[] = {
    {"accepted", PayAndReceive, 1},
    {"tapped in haste", PayInHaste, 1},
    {"cancelled",
     [](Customer& who) {
       who.Choose();
       who.Answer("PaymentPopup.closeButton");
       who.By().Wait("購入をキャンセルしました");
     },
     0},
    {"refused once",
     [](Customer& who) {
       Pay(who);
       who.Close("MessagePopup");
       who.Start();
       who.Close("MessagePopup");
     },
     1, "shop/purchase", Refused},
    {"refused for good",
     [](Customer& who) {
       Pay(who);
       who.Close("MessagePopup");
       who.Wrong("shop/pending", Refused);
       EXPECT_EQ(who.Open(), 1u);
       const App::Scope scope(who.There->Game);
       auto& timer = App::Get<ServerTimer>();  // days later
       timer.SetServerTime(FormatDate(timer.GetServerTimeNow() + std::chrono::days(4), ServerDateFormat));
       EXPECT_EQ(who.Open(), 0u);
     },
     0, "shop/purchase", Refused},
    {"the server stumbles and is asked again",
     [](Customer& who) {
       Pay(who);
       who.By().Wait("ConfirmPopup").Tap("ConfirmPopup.okButton");
       who.Close("ContentContextsPopup");
     },
     1, "shop/purchase", "code=10012,body=\x80,times=1"},
    {"the server stumbles and the player gives up",
     [](Customer& who) {
       Pay(who);
       who.By().Wait("ConfirmPopup").Tap("ConfirmPopup.closeButton");
       who.Start();
       who.Close("MessagePopup");
     },
     1, "shop/purchase", "code=10012,body=\x80,times=1"},
    {"killed after paying",
     [](Customer& who) {
       OnlyPay(who);
       who.Start();
       who.Close("MessagePopup");
     },
     1},
    {"another account comes between",
     [](Customer& who) {
       OnlyPay(who);
       {
         const App::Scope scope(who.There->Game);
         AuthStore& store = App::Get<AuthManager>().Store();
         store.SetAside();
         EXPECT_EQ(who.Open(), 0u);
         store.TakeBack();
       }
       who.Start();
       who.Close("MessagePopup");
     },
     1},
    {"killed after the server has accepted",
     [](Customer& who) {
       Pay(who);
       while (who.PaidGems() == 0) who.There->Game.Step(1.0f / 30);
       EXPECT_EQ(who.Open(), 1u);
       who.Start();
       who.Close("MessagePopup");
     },
     1, "shop/purchase", "delay=9"},
    {"two wait for approval",
     [](Customer& who) {
       for (int i = 0; i < 2; ++i) {
         who.Choose();
         who.Answer("askButton");
         who.Close("MessagePopup");
         who.By().Back().WaitGone("ShopPopup");
       }
       EXPECT_EQ(who.Open(), 0u);
       for (int i = 0; i < 2; ++i) {  // one notice for each return to the home screen
         who.By().Sleep(IAPManager::SecondsToApprove + 1).Tap("loginBonusButton").Wait("LogboView");
         who.By().Back();
         who.Close("MessagePopup");
       }
     },
     2},
    {"approved when the purse is used up",
     [](Customer& who) {
       who.Choose();
       who.Answer("askButton");
       who.Close("MessagePopup");
       who.Wrong("shop/pending", Refused);
       who.By().Back().WaitGone("ShopPopup").Sleep(IAPManager::SecondsToApprove + 1);
       who.By().Tap("loginBonusButton").Wait("LogboView").Back().Wait("MessagePopup");
       EXPECT_EQ(who.By().Read("MessagePopup.title"), "購入の取り消し");
       who.Close("MessagePopup");
       EXPECT_EQ(who.Open(), 0u) << "it is told once";
     },
     0},
    {"the line breaks before the age is known", PayOverABrokenLine, 1, "shop/updateAgeLimit", "lost,times=1"},
    {"the line breaks before the store is asked", PayOverABrokenLine, 1, "shop/preCheckPurchase", "lost,times=1"},
    {"the line breaks after paying", PayOverABrokenLine, 1, "shop/purchase", "lost,times=2"}};

INSTANTIATE_TEST_SUITE_P(All, Purchases, testing::ValuesIn(Cases), [](const auto& info) {
  std::string name = info.param.Name;
  std::erase(name, ' ');
  return name;
});

TEST(Passes, StartAfterALateApprovalAndShowTheirSheet) {
  Client there;
  there.ToHome();
  const App::Scope scope(there.Game);
  auto& shop = App::Get<ShopManager>();
  shop.Run(shop.UpdateAgeLimit(ShopEnums::PurchaseAgeLimitType::UNLIMITED));
  there.By.Settle();
  shop.Run(shop.Purchase(MonthsPass));
  there.By.Wait("PaymentPopup").Tap("askButton").Sleep(IAPManager::SecondsToApprove + 1);
  there.By.Tap("loginBonusButton").Wait("LogboView").Back().Wait("MessagePopup");
  there.By.Tap("MessagePopup.closeButton").Wait("LoginBonusReceiveEffectPopup");
}

// Sends receipts that the store has not issued.
TEST(Receipts, BringOnlyWhatTheStoreHasSoldAndOnce) {
  Client there;
  there.ToHome();
  const App::Scope scope(there.Game);
  auto& shop = App::Get<ShopManager>();
  const std::string secret = Settings().Plain().StoreSecret;
  const auto signedBy = [](const std::string& by, const char* transaction, int product) {
    return SignReceipt({.TransactionId = transaction, .ProductId = std::to_string(product)}, by);
  };
  const auto send = [&](int product, const std::string& receipt) {
    shop.Run(shop.RetrySendReceipt({"t", std::to_string(product), receipt}));
    there.By.Settle();
    if (there.By.Sees("MessagePopup")) there.By.Tap("MessagePopup.closeButton");
    return there.Account().Info.PaidGem();
  };
  shop.Run(shop.UpdateAgeLimit(ShopEnums::PurchaseAgeLimitType::UNLIMITED));
  there.By.Settle();
  EXPECT_EQ(send(SeventyGems, signedBy("mine", "a", SeventyGems)), 0) << "a signature of one's own";
  EXPECT_EQ(send(FeastSack, signedBy(secret, "a", SeventyGems)), 0) << "the receipt of something cheaper";
  EXPECT_EQ(send(SeventyGems, ""), 0);
  EXPECT_EQ(send(SeventyGems, signedBy(secret, "a", SeventyGems)), 70);
  EXPECT_EQ(send(SeventyGems, signedBy(secret, "a", SeventyGems)), 70) << "the same once more";
  EXPECT_EQ(send(FeastSack, signedBy(secret, "b", FeastSack)), 70) << "more than the purse holds";
  for (int film = 0; film < 5; ++film) {
    shop.Run(shop.RequestPurchaseForAds(1));
    there.By.Settle();
    if (there.By.Sees("MessagePopup")) there.By.Tap("MessagePopup.closeButton");
  }
  EXPECT_EQ(there.Account().Info.PaidGem(), 100) << "three films a week";
}

}  // namespace
