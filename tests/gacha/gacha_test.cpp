// Drawing cards: the number of draws, their price and their rates.
#include <gtest/gtest.h>

#include <cmath>
#include <map>

#include "engine/scene/touch_router.h"
#include "game/core/collections.h"
#include "game/core/record_changes.h"
#include "game/core/server_timer.h"
#include "game/enums/tutorial_enums.h"
#include "game/gacha/gacha_screen.h"
#include "game/gacha/show/gacha_view.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "server/gacha.h"
#include "server/gifts.h"
#include "tests/flow/client.h"

namespace {

using CharacterEnums::Rarity;

struct GachaTest : testing::Test {
  GachaTest() { There.ToHome(); }
  const GachaRow& Row(int id) {
    for (const GachaRow& row : GachaRows())
      if (row.GachaId == id) return row;
    throw std::runtime_error("no such gacha");
  }
  // Sends the call to the server without the screen's checks. Returns the status.
  int Draw(int gacha, int product) {
    const std::map<std::string, std::string> form = {{"gacha_id", std::to_string(gacha)},
                                                     {"gacha_product_id", std::to_string(product)}};
    CallContext context{*There.Server, There.Account(), form};
    const auto answer = FromMessagePack<GachaPlayResponse>(PlayerEndpoints().at("gacha/play")(context));
    Last = answer.value_or(GachaPlayResponse());
    return context.Status;
  }
  void GoToGacha() {
    Go(SceneNames::Gacha);
    By.Wait("gachaListView[0]");
  }
  Client There;
  App::Scope Scope{There.Game};
  ::Player& By = There.By;
  GachaPlayResponse Last;
};

TEST_F(GachaTest, AMillionDrawsComeAsTheRatesSay) {
  for (const int id : {101, 4}) {
    const GachaRow& gacha = Row(id);
    constexpr int cards = 10, draws = 50'000;
    const GachaWare plain{.Cards = cards};
    std::map<int, int> seen;
    for (int i = 0; i < draws; ++i)
      for (const int card : DrawCards(gacha, plain)) ++seen[card];
    // A chi-square test over all cards. Its mean is their number; 5 standard deviations are a chance of one in
    // millions.
    const std::vector<CardChance> chances = ChancesOf(gacha);
    double square = 0;
    std::map<Rarity, double> shares;
    for (const CardChance& one : chances) {
      const double expected = one.Share * cards * draws;
      square += std::pow(seen[one.CardId] - expected, 2) / expected;
      shares[one.Rarity] += one.Share;
      seen.erase(one.CardId);
    }
    const double freedom = double(chances.size()) - 1;
    EXPECT_LT(square, freedom + 5 * std::sqrt(2 * freedom)) << id;
    EXPECT_TRUE(seen.empty()) << "cards that nobody was told of";
    EXPECT_NEAR(shares[Rarity::SRPlus] * 100, gacha.Rates[0], 1e-9);
    EXPECT_NEAR(shares[Rarity::SR] * 100, gacha.Rates[1], 1e-9);
  }
}

TEST_F(GachaTest, TheLastCardHasTheGuaranteedRarity) {
  for (const GachaRow& gacha : GachaRows()) {
    for (const GachaWare& ware : gacha.Wares) {
      for (int i = 0; i < 200; ++i) {
        const std::vector<int> cards = DrawCards(gacha, ware);
        ASSERT_EQ(int(cards.size()), ware.Cards);
        ASSERT_GE(CharacterCardMap.OrFirst(cards.back()).Rarity, ware.Sure) << gacha.Name;
      }
    }
  }
}

// Cards with the normal rate are listed without an appeal.
TEST_F(GachaTest, PickedUpCardsComeMoreOften) {
  CallContext context{*There.Server, There.Account(), {}};
  const auto list = FromMessagePack<GachaListResponse>(PlayerEndpoints().at("gacha/list")(context));
  ASSERT_TRUE(list);
  std::set<int> kinds;
  for (const GachaModel& gacha : list->PlayableList) {
    const auto chances = ChancesOf(Row(gacha.GachaId));
    for (const int card : gacha.DisplayCardGroup) {
      const CardChance* own = FindBy(chances, &CardChance::CardId, card);
      if (!own) continue;
      const bool isRaised = std::ranges::any_of(chances, [&](const CardChance& other) {
        return other.Rarity == own->Rarity && other.Share < own->Share * 0.999;
      });
      EXPECT_EQ(isRaised, gacha.IsPickup == 1) << gacha.Name << ' ' << card;
    }
    kinds.insert(gacha.IsPickup);
  }
  EXPECT_EQ(kinds.size(), 2u);
  GoToGacha();
  EXPECT_EQ(By.Read("placeText").starts_with("ピックアップ"), list->PlayableList.front().IsPickup == 1);
}

TEST_F(GachaTest, NobodyDrawsMoreThanIsOfferedAndPaid) {
  UserInfoModel& info = There.Account().Info;
  info.freeGem = 1000, info.paidGem = 60;
  const std::size_t cards = There.Account().Characters.size();
  const auto open = FromMessagePack<GachaListResponse>([&] {
    const std::map<std::string, std::string> none;
    CallContext context{*There.Server, There.Account(), none};
    return PlayerEndpoints().at("gacha/list")(context);
  }());
  int host = 0, closed = 0;  // an open and a closed one of those that take turns
  for (const GachaModel& gacha : open->PlayableList)
    if (gacha.GachaId > 100 && gacha.GachaId < 200) host = gacha.GachaId;
  closed = host == 101 ? 102 : 101;
  struct Case {
    int Gacha, Product, Status;
    const char* Why;
  };
  for (const Case& one : {Case{1000001, 1, Status::Success, "free"},
                          {1000001, 1, Status::GACHA_EXPIRED, "only once"},
                          {1000001, 21, Status::GACHA_INVALID_PARAMETER, "another one's product"},
                          {closed, closed * 10 + 3, Status::GACHA_EXPIRED, "not its turn"},
                          {2, 22, Status::GACHA_FAILED_CONVERT_CONTEXT, "the second step first"},
                          {2, 21, Status::Success, "300 gems"},
                          {2, 21, Status::GACHA_FAILED_CONVERT_CONTEXT, "the first step again"},
                          {2, 22, Status::Success, "400 gems"},
                          {2, 23, Status::NotEnoughGems, "360 are left"},
                          {host, host * 10 + 1, Status::Success, "once a day"},
                          {host, host * 10 + 1, Status::GACHA_FAILED_CONVERT_CONTEXT, "twice a day"},
                          {3, 32, Status::NotEnoughItem, "no ticket"}}) {
    EXPECT_EQ(Draw(one.Gacha, one.Product), one.Status) << one.Gacha << " " << one.Product << " " << one.Why;
  }
  EXPECT_EQ(info.TotalGem(), 1060 - 300 - 400 - 25);
  EXPECT_EQ(info.PaidGem(), 35);
  EXPECT_EQ(There.Account().Characters.size(), cards + 31);
  EXPECT_EQ(Owned(There.Account(), {ContentType::Item, 4006, 1}), 21) << "a half ticket for each card of a host";

  // With room for a single card, ten can be drawn: the others go to the present box.
  info.freeGem = 1000;
  info.LimitCount->Character = int(cards) + 32;
  const std::size_t presents = There.Account().Presents.size();
  EXPECT_EQ(Draw(2, 23), Status::Success);
  EXPECT_EQ(There.Account().Presents.size(), presents + 9);
  EXPECT_FALSE(Last.BonusPrizes.empty());
  EXPECT_FALSE(Last.Gacha) << "its last step is done";
  EXPECT_EQ(Draw(host, host * 10 + 2), Status::GACHA_FAILED_PLAY) << "no room at all";
}

TEST_F(GachaTest, TheListIsUpdatedAfterADraw) {
  const auto product = [](int id, std::optional<int> step = {}) {
    GachaProductModel one;
    one.GachaProductId = id;
    one.StepId = step;
    return one;
  };
  const auto gacha = [](int id, std::vector<GachaProductModel> products) {
    GachaModel one;
    one.GachaId = id;
    one.Products = std::move(products);
    return one;
  };
  const std::vector<GachaModel> before = {gacha(1, {product(10), product(11)}), gacha(2, {product(20, 1)})};
  struct Case {
    int Gacha, Drawn;
    std::optional<GachaModel> Now;
    int Again;
    std::size_t Left;
  };
  for (const Case& one : {Case{1, 11, gacha(1, {product(11), product(10)}), 11, 2},
                          Case{1, 10, gacha(1, {product(11)}), -1, 2},     // no draws left
                          Case{2, 20, gacha(2, {product(21, 2)}), 21, 2},  // the next step
                          Case{2, 20, std::nullopt, -1, 1}}) {             // the gacha has ended
    std::vector<GachaModel> gachas = before;
    EXPECT_EQ(UpdateAfterDraw(gachas, one.Gacha, one.Drawn, one.Now), one.Again);
    EXPECT_EQ(gachas.size(), one.Left);
  }
}

TEST_F(GachaTest, TheConfirmationNamesWhatIsMissing) {
  auto& user = App::Get<UserManager>().GetUser();
  const GachaProductModel gems{.ResourceId = ItemConst::FreeGemId, .Cost = 50, .Amount = 1},
      paid{.ResourceId = ItemConst::PaidGemId, .Cost = 25, .Amount = 1},
      ticket{.ResourceId = 7002, .Cost = 1, .Amount = 10},
      free{.ResourceId = GachaConst::NoCost, .Cost = 5, .Amount = 10};
  GachaProductModel usedUp = gems;
  usedUp.RemainCount = 0;
  struct Case {
    GachaProductModel Product;
    int FreeGems, Room;
    bool Asks;
    const char* Says;
    std::optional<GachaWay> Way;
  };
  for (const Case& one : {Case{gems, 60, 100, true, "星晶を消費して1回", GachaWay::Draw},
                          {gems, 40, 100, true, "星晶が不足", GachaWay::Shop},
                          {paid, 60, 100, true, "有償星晶が不足", GachaWay::Shop},
                          {ticket, 60, 100, false, "10連ガチャチケットがありません", GachaWay::SellCards},
                          {free, 0, 100, false, "無料で10回", GachaWay::Draw},
                          {usedUp, 60, 100, false, "制限回数", std::nullopt},
                          {usedUp, 40, 100, false, "制限回数", std::nullopt},
                          {gems, 60, 1, false, "所持数が上限", GachaWay::SellCards}}) {
    user.Info->freeGem = one.FreeGems;
    user.Info->LimitCount->Character = one.Room;
    const GachaCheck check(one.Product);
    EXPECT_EQ(check.Asks(), one.Asks) << one.Says;
    EXPECT_NE(check.Message().find(one.Says), std::string::npos) << check.Message();
    EXPECT_EQ(check.Way(), one.Way) << one.Says;
  }
  user.Info->freeGem = 10;
  user.Info->paidGem = 40;
  user.Info->LimitCount->Character = 100;
  EXPECT_EQ(GachaCheck(gems).Way(), GachaWay::Draw) << "gems of both kinds pay together";
}

TEST_F(GachaTest, ADrawIsShownAndCanBeSkippedAnywhere) {
  const std::size_t cards = There.Account().Characters.size();
  There.Account().Info.LimitCount->Character = int(cards) + 8;
  There.Server->Mishaps["gacha/play"] = Mishap::From("lost,times=1");
  GoToGacha();
  By.Tap("draw10").Tap("GachaPlayConfirmPopup.playButton");
  By.Wait("ConnectionErrorPopup").Tap("retryButton");
  By.Wait("performanceCardView.hint").Tap("performanceCardView");  // the next card appears
  EXPECT_FALSE(By.Sees("performanceCardView.hint"));
  By.Tap("performanceCardView");  // a second tap shows it without its animation
  EXPECT_TRUE(By.Sees("performanceCardView.hint"));
  By.Tap("skipButton").Wait("icons").Wait("MessagePopup");
  EXPECT_EQ(By.Read("message"), "カードがいっぱいです。\n2枚はプレゼントボックスに届いています。");
  By.Tap("MessagePopup.closeButton");
  if (By.Sees("AppReviewPopup")) By.Tap("AppReviewPopup.closeButton");
  EXPECT_FALSE(By.Sees("productButton")) << "it was the only one";
  EXPECT_EQ(There.Account().Characters.size(), cards + 8) << "drawn once, though the answer was lost";
  By.Back().Wait("gachaListView[0]");
  EXPECT_FALSE(By.Sees("はじまりの宴"));
  By.Back().Wait("userName");
}

TEST(FirstDraw, TheGuideLeadsThroughIt) {
  Client client;
  client.Server->TutorialStep = TutorialConst::NameEdit;
  client.Begin().Wait("TextInputPopup");
  client.EnterName();
  client.By.Wait("ようこそ、灯籠町へ！").Sleep(1).Tap("masks").Wait("tapGuide").Tap("gachaButton");
  client.By.Wait("draw10").Wait("tapGuide").Tap("draw10");
  client.By.Back().Wait("GachaPlayConfirmPopup").Tap("GachaPlayConfirmPopup.playButton");
  client.By.Wait("skipButton").Tap("skipButton").Wait("GachaResultView.backButton").Wait("tapGuide");
  client.By.Tap("GachaResultView.backButton").Wait("tapGuide").Tap("backButton").Wait("userName");
  EXPECT_EQ(client.Account().Info.TutorialStep, TutorialConst::Drawn);
}

TEST_F(GachaTest, AGachaIsNotNewAfterAVisit) {
  const Value<int>& unseen = App::Get<NoticeManager>().Gachas;
  const int all = unseen;
  EXPECT_GE(all, 5);
  GoToGacha();
  By.Tap("マーカガチャ");
  EXPECT_EQ(unseen, all - 2) << "the first one was seen at once";
}

TEST_F(GachaTest, ADailyDrawReturnsAtMidnight) {
  ServerTimer& timer = App::Get<ServerTimer>();
  const std::string late = timer.ToString().substr(0, 8) + "235950";
  There.Server->SetDate(late);
  timer.SetServerTime(late);
  EXPECT_EQ(Draw(5, 51), Status::Success);
  GoToGacha();
  EXPECT_EQ(By.Tap("マーカガチャ").Read("draw1.remainingText"), "残り0回");
  EXPECT_EQ(By.Sleep(10).Read("draw1.remainingText"), "残り1回");
}

TEST_F(GachaTest, AClosedGachaCostsNothing) {
  There.Account().Info.freeGem = 1000;
  App::Get<ServerTimer>().SetServerTime("20000101000000");
  EXPECT_EQ(Draw(2, 21), Status::GACHA_EXPIRED);
  EXPECT_EQ(There.Account().Info.FreeGem(), 1000);
}

TEST_F(GachaTest, BoughtGemsOpenTheirDrawHoweverManyThereWereBefore) {
  const auto buy = [this](int gems) {
    for (UserInfoModel* info : {&There.Account().Info, &*App::Get<UserManager>().GetUser().Info})
      info->freeGem = 0, info->paidGem = gems;
    RecordChanged();
    By.Settle();
  };
  buy(500);
  GoToGacha();
  EXPECT_EQ(By.Tap("gachaListView[1]").Read("draw1.costText"), "25") << "for paid ones only";
  By.Tap("draw10").Tap("GachaPlayConfirmPopup.playButton").Wait("skipButton");
  By.Tap("skipButton").Wait("GachaResultView.backButton").Sleep(3);
  if (By.Sees("AppReviewPopup")) By.Tap("AppReviewPopup.closeButton");
  EXPECT_EQ(By.Tap("GachaResultView.backButton").Read("draw1.costText"), "50");
  buy(70);
  EXPECT_EQ(By.Read("draw1.costText"), "25");
}

// The back button appears where the player has just tapped for the next card.
TEST_F(GachaTest, TappingThroughTheCardsEndsAtTheirOverview) {
  GoToGacha();
  By.Tap("draw10").Tap("GachaPlayConfirmPopup.playButton").Wait("skipButton");
  const Point at = App::Current().Root().Box().Center() + Point{0, 310};
  int seen = 0;
  for (int taps = 0; taps < 150 && (seen == 0 || By.Sees("GachaResultView")); ++taps) {
    for (const auto what : {PointerEvent::Down, PointerEvent::Up}) App::Get<TouchRouter>().Hear({what, at});
    By.Sleep(0.15f);
    seen += By.Sees("GachaResultView");
  }
  EXPECT_GT(seen, 5);
}

TEST_F(GachaTest, AFailedListLeavesAWayBack) {
  There.Server->Mishaps["gacha/list"] = Mishap::From("code=18001,times=1");
  Go(SceneNames::Gacha);
  By.Wait("データの取得に失敗しました。").Enter().Wait("noGacha").Back().Wait("userName");
}

TEST_F(GachaTest, APageCanBeDraggedWhileItIsMoving) {
  GoToGacha();
  const Point at = By.Find("contentListView")->BoxOnScreen().Center();
  auto& touches = App::Get<TouchRouter>();
  By.Tap("arrowRButton");
  touches.Hear({PointerEvent::Down, at});
  touches.Hear({PointerEvent::Move, at + Point{60, 0}});
  By.Sleep(0.5f);
  EXPECT_EQ(By.Find("GachaPickupCardView")->Motion.Offset.X, 60);
}

TEST_F(GachaTest, TheRatesPageListsEveryCard) {
  GoToGacha();
  By.Tap("rateButton").Wait("はじまりの宴　提供割合");
}

}  // namespace
