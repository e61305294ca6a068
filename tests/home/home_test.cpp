// The home screen, and the header and the menus that lie over every screen.
#include <gtest/gtest.h>

#include "engine/ui/list.h"
#include "game/character/card_question.h"
#include "game/collection/exchange_manager.h"
#include "game/core/handover.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/core/settings.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/gacha/gacha_manager.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_manager.h"
#include "game/master/consts.h"
#include "game/player/banner_manager.h"
#include "game/player/credit_controller.h"
#include "game/player/notice_manager.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/user_manager.h"
#include "game/quest/quest_manager.h"
#include "game/quest/quest_screens.h"
#include "game/shop/shop_manager.h"
#include "game/shop/store_receipt.h"
#include "server/gifts.h"
#include "tests/flow/client.h"

namespace {

struct HomeTest : testing::Test {
  HomeTest() { There.ToHome(); }
  // Changes the player's data as an answer of the server does.
  void Learn(const UserInfoModel& info) {
    UpdateUserData({.Info = info});
    There.By.Sleep(0.1f);
  }
  static std::string In(int seconds) {
    return FormatDate(App::Get<ServerTimer>().GetServerTimeNow() + std::chrono::seconds(seconds), ServerDateFormat);
  }
  Client There;
  App::Scope Scope{There.Game};
};

TEST_F(HomeTest, EveryMenuEntryOpensSomething) {
  Learn({.level = 10});  // guilds open at a higher level
  auto& scenes = App::Get<GameSceneManager>();
  auto& popups = App::Get<PopupManager>();
  const auto expectAnswer = [&](const char* entry) {
    There.By.Tap(entry);
    EXPECT_TRUE(popups.IsPopupOpened() || scenes.CurrentSceneName() != SceneNames::Mypage) << entry;
    popups.CloseAndDestroyAllPopup();
    Go(SceneNames::Mypage);
    There.By.Wait("userName");
  };
  for (const char* entry :
       {"questButton", "battleButton", "characterButton", "customButton", "collectionButton", "gachaButton",
        "shopButton", "exchangeShopButton", "attentionButton", "missionButton", "presentButton", "loginBonusButton",
        "friendButton", "guildButton", "campaignButton", "gemAddButton", "BannerItemView"}) {
    expectAnswer(entry);
  }
  for (const char* entry : {"profileButton", "settingButton", "privacyButton", "dataTransferButton", "supportButton",
                            "batchDownloadButton", "titleButton"}) {
    if (!There.By.Sees("titleButton")) There.By.Tap("subMenuButton");
    expectAnswer(entry);
  }
}

// Links are opened from a popup over the home screen.
TEST_F(HomeTest, LinksLeadOnUnlessTheFeatureIsClosed) {
  using enum TransitionEnums::TransitionTo;
  auto& popups = App::Get<PopupManager>();
  const auto follow = [&](TransitionEnums::TransitionTo target) {
    popups.Run(Tell("下の窓", ""));
    popups.Run(Tell("link", ""));
    There.By.Settle();
    TransitTo(target, 3);
    There.By.Settle();
  };
  follow(PointExchange);
  EXPECT_EQ(FrontScene(), SceneNames::CharacterList);
  EXPECT_TRUE(There.By.Sees("exchangePointFooter"));
  EXPECT_FALSE(popups.IsPopupOpened());

  follow(LibraryTagSkill);
  EXPECT_TRUE(There.By.Sees("libTagSkill"));
  follow(Exchange);
  EXPECT_TRUE(There.By.Sees("バトルランクを上げる必要があります。"));
  popups.CloseAndDestroyAllPopup();
  follow(LeagueS);  // not open for beginners
  EXPECT_TRUE(There.By.Sees("LeagueTopModal"));
  EXPECT_EQ(FrontScene(), SceneNames::CharacterList);
  popups.CloseAndDestroyAllPopup();

  Learn({.PartialMaintenances = {{{PartialMaintenanceType::Quest, 1}}}});
  follow(Quest);
  EXPECT_EQ(FrontScene(), SceneNames::CharacterList);
  There.By.Wait("クエスト機能メンテナンス").Tap("closeButton");
  EXPECT_TRUE(There.By.Sees("下の窓"));
  EXPECT_FALSE(MainSeriesSeen.Peek());

  Learn({.PartialMaintenances = {{{PartialMaintenanceType::Quest, 0}}}});
  follow(Quest);
  EXPECT_EQ(FrontScene(), SceneNames::QuestStory);
}

TEST_F(HomeTest, ClosedFeaturesStayClosed) {
  Learn({.PartialMaintenances = {{{PartialMaintenanceType::Quest, 1}, {PartialMaintenanceType::Gacha, 1}}}});
  const std::pair<const char*, const char*> entries[] = {{"questButton", "クエスト機能メンテナンス"},
                                                         {"gachaButton", "ガチャ機能メンテナンス"}};
  for (const auto& [entry, notice] : entries) {
    There.By.Tap(entry).Wait(notice).Tap("closeButton");
    EXPECT_EQ(FrontScene(), SceneNames::Mypage) << entry;
  }
  Go(SceneNames::MiscQuests);  // going back from there opens the menu
  There.By.Settle().Back().Wait("クエスト機能メンテナンス");
  EXPECT_FALSE(There.By.Sees("GlobalQuestSelectPopup"));
}

TEST_F(HomeTest, QuickFlicksLeadRoundAndRoundThroughTheBanners) {
  Player& by = There.By;
  const auto& list = dynamic_cast<List&>(*by.Find("BannerListView.list"));
  int firsts = 0;
  for (std::size_t flick = 0; flick < 2 * (list.Count() - 1); ++flick) {
    by.Drag("BannerListView.list", {-160, 0}, 0.1f);
    firsts += list.Page() == 1;
  }
  EXPECT_EQ(firsts, 2);
}

TEST_F(HomeTest, BannersGoWhenNothingIsLeftOfWhatTheyOffer) {
  using enum TransitionEnums::TransitionTo;
  auto& banners = App::Get<BannerManager>();
  BannerResultModel sent;
  sent.BannerModels = {{.Asset = "twice", .Transition = Shop, .AllowableCount = 2},
                       {.Asset = "always", .Transition = Shop, .AllowableCount = -1},
                       {.Asset = "used up", .Transition = Shop},
                       {.Asset = "event", .Transition = EventQuest, .AllowableCount = 1},
                       {.Asset = "one draw", .Transition = Gacha, .TableAllowableSets = {{1, 5}, {-1, 6}}},
                       {.Asset = "draws", .Transition = Gacha, .TableAllowableSets = {{-1, 5}, {-1, 6}}},
                       {.Asset = "two", .Transition = Exchange, .TableAllowableSets = {{2, 5}, {0, 6}}}};
  There.Server->Mishaps["banner/getUserData"] = {.Body = ToMessagePack(sent), .Times = 1};
  banners.Run(banners.LoadUserData(Caller::Player));
  There.By.Settle();
  const auto left = [&] {
    std::string names;
    for (const BannerMixinModel& one : banners.GetActiveBanners()) names += one.Asset + ", ";
    return names;
  };
  banners.UpdateBannerStatusPerPurchase();
  banners.UpdateBannerStatusPer(Gacha, 6);
  banners.UpdateBannerStatusPer(Exchange, 5);
  EXPECT_EQ(left(), "twice, always, used up, event, one draw, draws, two, ");
  banners.UpdateBannerStatusPerPurchase();
  banners.UpdateBannerStatusPerQuestEnd();
  banners.UpdateBannerStatusPer(Gacha, 5);
  banners.UpdateBannerStatusPer(Exchange, 5);
  EXPECT_EQ(left(), "always, used up, draws, ");
}

TEST_F(HomeTest, BannersGoOnceWhatTheyOfferWasBought) {
  using enum TransitionEnums::TransitionTo;
  auto& banners = App::Get<BannerManager>();
  BannerResultModel sent;
  sent.BannerModels = {{.Asset = "gems", .Transition = Shop, .AllowableCount = 1},
                       {.Asset = "tickets", .Transition = Exchange, .TableAllowableSets = {{1, 1002}}}};
  There.Server->Mishaps["banner/getUserData"] = {.Body = ToMessagePack(sent), .Times = 1};
  banners.Run(banners.LoadUserData(Caller::Player));
  There.By.Settle();
  EXPECT_EQ(banners.GetActiveBanners().size(), 2u);
  auto& exchange = App::Get<ExchangeManager>();
  exchange.Run(exchange.Exchange(10, 1002, 1));
  auto& shop = App::Get<ShopManager>();
  const std::string receipt = SignReceipt({.TransactionId = "a", .ProductId = "2"}, Settings().Plain().StoreSecret);
  There.Account().Info.PurchaseLimit = PurchaseLimit{ShopEnums::PurchaseAgeLimitType::UNLIMITED, "20240101000000"};
  shop.Run(shop.RetrySendReceipt({"a", "2", receipt}));
  There.By.Settle();
  EXPECT_EQ(banners.GetActiveBanners().size(), 0u);

  // The beginners' draw is available once. The server knows that, too.
  const auto load = [&] {
    banners.Run(banners.LoadUserData(Caller::Player));
    There.By.Settle();
    return banners.GetActiveBanners().size();
  };
  const std::size_t all = load();
  Go(SceneNames::Gacha);
  There.By.Wait("gachaListView[0]");
  auto& gacha = App::Get<GachaManager>();
  gacha.Run(gacha.Play(GachaConst::TutorialGachaId, 1));
  There.By.Settle();
  EXPECT_EQ(banners.GetActiveBanners().size(), all - 1);
  EXPECT_EQ(load(), all - 1);
  There.By.Back().Wait("userName");
  const auto* list = dynamic_cast<List*>(There.By.Find("bannerListView.list"));
  ASSERT_TRUE(list);
  EXPECT_EQ(std::size_t(list->Count()), all) << "behind the last one the first one again";
}

TEST_F(HomeTest, TheShopTellsWhatIsNewSinceTheLastVisit) {
  There.By.Wait("shopButton.badge").Tap("shopButton").Wait("ShopPopup").Back().WaitGone("shopButton.badge");
  const auto& news = App::Get<NoticeManager>().Shops;
  There.Leave();
  There.ToHome();
  EXPECT_EQ(news, 0);
  There.Account().Info.level = 10;
  There.Leave();
  There.ToHome();
  EXPECT_EQ(news, 1);
}

TEST_F(HomeTest, BadgesCountWhatWaits) {
  auto& presents = App::Get<NoticeManager>().Presents;
  const std::pair<int, const char*> cases[] = {{1, "1"}, {99, "99"}, {100, "+99"}};
  for (const auto& [count, text] : cases) {
    presents = count;
    EXPECT_EQ(There.By.Read("presentButton.badge"), text);
  }
  presents = 0;
  There.By.WaitGone("presentButton.badge");

  There.Leave();
  There.ToHome();
  presents = 3;
  EXPECT_EQ(There.By.Read("presentButton.badge"), "3") << "in the next session, too";
}

// Presents arrive without a call of the player when a season or an event ends.
TEST_F(HomeTest, APresentThatComesByItselfIsCountedWithTheNextAnswer) {
  const auto& presents = App::Get<NoticeManager>().Presents;
  const int before = presents;
  {
    const App::Scope scope(There.Server->Rules());
    SendPresent(There.Account(), {ContentType::Item, ItemConst::FriendMedal, 1}, "");
  }
  App::Get<QuestManager>().Run(App::Get<QuestManager>().GetUserDataOnDemand());
  There.By.Settle();
  EXPECT_EQ(presents, before + 1);
}

TEST_F(HomeTest, TheHighestLevelNeedsNoExperience) {
  Learn({.exp = 150, .level = 2});
  EXPECT_EQ(There.By.Read("expRemain"), "あと133");
  Learn({.exp = 545525, .level = 100});
  EXPECT_EQ(There.By.Read("expRemain"), "あと---");
}

// Below the credits is the time of the next change. A tap shows the other time.
TEST_F(HomeTest, CreditsComeBack) {
  EXPECT_FALSE(There.By.Sees("timeButton"));
  Learn({.UserCreditSet = UserCredit{.Unused = 3, .InUsed = 1, .RecoveryDate = In(300), .ReleaseDate = In(3900)}});
  EXPECT_TRUE(There.By.Read("timeButton").starts_with("使用中:あと 1:04:5")) << There.By.Read("timeButton");
  There.By.Tap("timeButton");
  EXPECT_TRUE(There.By.Read("timeButton").starts_with("回復まで 04:5")) << There.By.Read("timeButton");
  There.By.Sleep(61);  // the next minute
  EXPECT_TRUE(There.By.Read("timeButton").starts_with("回復まで 03:5")) << There.By.Read("timeButton");

  // A credit given by the server closes the list of ways to get more.
  There.Account().Info.UserCreditSet = UserCredit{.Unused = 4, .RecoveryDate = In(300)};
  There.By.Tap("staminaView.addButton").Wait("CreditAddPopup");
  There.By.Tap("listView[2].button").Tap("ConfirmPopup.okButton").Wait("クレジット追加完了");
  There.By.Tap("MessagePopup.closeButton").WaitGone("CreditAddPopup");
  EXPECT_FALSE(There.By.Sees("staminaView.addButton"));
}

// While the computer slept, one credit recovered, and the one in use became free: it has to recover next.
TEST_F(HomeTest, CreditsAreRightAfterTheComputerHasSlept) {
  Learn({.UserCreditSet = UserCredit{.Unused = 3, .InUsed = 1, .RecoveryDate = In(300), .ReleaseDate = In(200)}});
  App::Get<ServerTimer>().SetServerTime(In(GetCreditRecoveryTime() + 250));
  There.By.Sleep(5);
  EXPECT_EQ(App::Get<CreditController>().GetCurrentUserCredit().Used, 1);
}

TEST_F(HomeTest, TheLastCreditMayComeBackDuringAnAdvertisement) {
  Learn({.UserCreditSet = UserCredit{.Unused = 4, .RecoveryDate = In(8)}});
  There.By.Tap("staminaView.addButton").Wait("CreditAddPopup").Tap("listView[1].button");
  There.By.Tap("ConfirmPopup.okButton").Sleep(10).Tap("receiveButton");
  EXPECT_EQ(There.By.Read("MessagePopup.message"), "クレジットは既に全回復してます。");
}

TEST_F(HomeTest, GemsBringBackOneCreditOrAll) {
  const UserCredit credit{.Unused = 3, .RecoveryDate = In(2 * GetCreditRecoveryTime() - 60)};
  Learn({.UserCreditSet = credit});
  There.Account().Info.UserCreditSet = credit;
  const std::int64_t gems = There.Account().Info.TotalGem();
  There.By.Tap("staminaView.addButton").Wait("CreditAddPopup").Tap("listView[0].button");
  There.By.Tap("singleButton").Wait("クレジット追加完了").Tap("MessagePopup.closeButton");
  EXPECT_EQ(There.Account().Info.UserCreditSet->Unused, 4);
  There.By.Tap("listView[0].button").Tap("totalButton").Wait("クレジット追加完了");
  EXPECT_EQ(There.Account().Info.UserCreditSet->Unused, 5);
  EXPECT_EQ(There.Account().Info.TotalGem(), gems - 2 * CreditUnit());
}

// One of four credits is still in use. It becomes free, and is missing then, while the player looks at the price.
TEST_F(HomeTest, ThePriceOfAllCreditsIsRightWhenItIsPaid) {
  const int time = GetCreditRecoveryTime();
  const UserCredit credit{.Unused = 3, .InUsed = 1, .RecoveryDate = In(time - 60), .ReleaseDate = In(10)};
  Learn({.UserCreditSet = credit});
  There.Account().Info.UserCreditSet = credit;
  const std::int64_t gems = There.Account().Info.TotalGem();
  There.By.Tap("staminaView.addButton").Wait("CreditAddPopup").Tap("listView[0].button");
  EXPECT_EQ(There.By.Read("allGemCount"), std::to_string(CreditUnit()));
  There.By.Sleep(15);
  const std::string price = There.By.Read("allGemCount");
  EXPECT_EQ(price, std::to_string(2 * CreditUnit()));
  There.By.Tap("totalButton").Wait("クレジット追加完了");
  EXPECT_EQ(std::to_string(gems - There.Account().Info.TotalGem()), price);
}

TEST(CreditAfter, ShowsWhatAFightLeaves) {
  struct Case {
    UserCredit Before;
    int Count;
    bool Uses;
    std::array<int, 3> After;  // unused, in use, used
  };
  for (const auto& [before, count, uses, after] :
       {Case{{.Unused = 5}, 0, true, {4, 1, 0}}, Case{{.Unused = 4, .Used = 1}, 2, true, {1, 1, 3}},
        Case{{.Unused = 4, .InUsed = 1}, 1, false, {3, 1, 1}}, Case{{.Unused = 1, .Used = 4}, 3, false, {0, 0, 5}}}) {
    const UserCredit credit = CreditAfter(before, count, uses);
    EXPECT_EQ((std::array{credit.Unused, credit.InUsed, credit.Used}), after);
  }
}

}  // namespace
