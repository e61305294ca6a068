// Rewards and presents, from the popups to the server's world.
#include <gtest/gtest.h>

#include "engine/scene/touch_router.h"
#include "game/collection/exchange_manager.h"
#include "game/collection/show/card_frame_add_popup.h"
#include "game/core/collections.h"
#include "game/core/scene_names.h"
#include "game/core/server_timer.h"
#include "game/flow/popups.h"
#include "game/player/item_manager.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "game/rewards/show/login_bonus_popup.h"
#include "game/rewards/show/mission_popup.h"
#include "server/gifts.h"
#include "tests/flow/client.h"
#include "tests/master/update.h"

namespace {

struct GiftsTest : testing::Test {
  GiftsTest() { There.ToHome(); }
  Account& Player() { return There.Account(); }
  // Replaces the content of the present box. The first one is the oldest.
  void Presents(const Contents& contents) {
    Player().Presents.clear();
    for (const ContentContextModel& content : contents) SendPresent(Player(), content, "どうぞ");
  }
  // Closes the list of received contents.
  void Ok() { There.By.Tap("ContentContextsPopup.closeButton").WaitGone("ContentContextsPopup"); }

  Client There;
  App::Scope Scope{There.Game};
  ::Player& By = There.By;
};

TEST_F(GiftsTest, EveryContentHasAName) {
  const struct {
    ContentType Type;
    int Id;
    const char *Name, *Description;
  } cases[] = {
      {ContentType::Card, 10414, "(SR)鈴鳴コマ「屋根の上の見張り番」", "(SR)鈴鳴コマ「屋根の上の見張り番」"},
      {ContentType::Card, 1, "Unknown", "Unknown"},
      {ContentType::Contentable, 999, "(N)灯守アカリ「迷い路の道しるべ」", "(N)灯守アカリ「迷い路の道しるべ」"},
      {ContentType::Achievement, 2, "町の顔なじみ", "レベル10になった"},
      {ContentType::Achievement, 99, "称号", ""},
      {ContentType::Item, 2001, "マーカ", "町で使えるお金"},
      {ContentType::Item, 1234, "アイテム", ""},
      {ContentType::LoginBonus, 1, "毎日の灯り", ""},
      {ContentType::Mission, 99, "ミッション", ""},
      {ContentType::Customized, 11, "待ちあわせ", "カスタマイズアイテム。BGMを変更することができます"},
      {ContentType::Customized, 9, "霧の朝", ""},
      {ContentType::CardFrame, 0, "不明", ""},
      {ContentType(-1), 5, "不明", ""},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(DefineNameFrom(one.Type, one.Id), one.Name);
    EXPECT_EQ(DefineDescriptionFrom(one.Type, one.Id), one.Description) << one.Name;
  }
  for (const auto& [value, text] : {std::pair(1300, "+30.00%"), {800, "+20.00%"}, {1000, "+0.00%"}}) {
    EXPECT_EQ(FormatDescription({.ItemText = "+(value)%", .Value = value}), text);
  }
}

TEST_F(GiftsTest, ItemsAreFoundByTheirUse) {
  const auto& items = App::Get<ItemManager>();
  const auto ids = [](const ItemManager::Items& found) {
    std::vector<int> all;
    for (const auto& item : found) all.push_back(item->ItemId);
    return all;
  };
  EXPECT_EQ(ids(items.GetQuestItems()), std::vector{1004});
  EXPECT_EQ(ids(items.GetCreditItems()), (std::vector{3001, 3002}));
  EXPECT_EQ(Owned(2001), Player().Info.Gold());
  EXPECT_EQ(Owned(6001), 10);
  EXPECT_EQ(Owned(4001), 0);
  items.GetItemBy(1004)->Count = 0;
  EXPECT_TRUE(items.GetQuestItems().empty());
}

TEST_F(GiftsTest, PresentsAreReceivedOneByOneAndTogether) {
  Presents({{ContentType::Item, 2001, 500},
            {ContentType::Item, 6001, 2},
            {ContentType::Item, 6001, 3},
            {ContentType::Card, 10414, 1},
            {ContentType::Item, 4001, 7}});
  const UserModel& user = App::Get<UserManager>().GetUser();
  const int gold = user.Info->Gold(), cards = int(user.Characters->size());
  const int books = Owned(6001);
  OpenPopup("PresentBoxPopup");
  EXPECT_EQ(By.Read("PresentBoxPopup.list[0].nameAndAmount"), "祭りのメダル × 7");
  EXPECT_EQ(App::Get<NoticeManager>().Presents.Get(), 5);
  By.Tap("新しい順").Wait("古い順");
  EXPECT_EQ(By.Read("PresentBoxPopup.list[0].nameAndAmount"), "マーカ × 500");
  By.Tap("PresentBoxPopup.list[0].receiveButton");
  EXPECT_EQ(By.Read("ContentContextsPopup.list[0].amount"), "×500");
  Ok();
  EXPECT_EQ(user.Info->Gold(), gold + 500);
  EXPECT_EQ(Player().Info.Gold(), gold + 500);

  // There is no room for the card: it stays, and the others are received.
  Player().Info.LimitCount->Character = cards;
  By.Tap("bulkReceiveButton");
  EXPECT_EQ(By.Read("PresentBoxBulkReceiveConfirmPopup.list[0].amount"), "×5") << "of one kind, added up";
  By.Tap("okButton").Wait("ContentContextsPopup");
  Ok();
  EXPECT_EQ(By.Read("PresentBoxReceiveResultPopup.title"), "受取り不可");
  By.Tap("PresentBoxReceiveResultPopup.closeButton").WaitGone("PresentBoxReceiveResultPopup");
  By.Wait("CardFrameAddPopup").Tap("CardFrameAddPopup.closeButton").WaitGone("CardFrameAddPopup");
  EXPECT_EQ(Owned(6001), books + 5);
  EXPECT_EQ(Owned(4001), 7);
  EXPECT_EQ(int(user.Characters->size()), cards);
  EXPECT_EQ(App::Get<NoticeManager>().Presents.Get(), 1);

  Player().Info.LimitCount->Character = cards + 1;
  By.Tap("PresentBoxPopup.list[0].receiveButton").Wait("ContentContextsPopup");
  Ok();
  EXPECT_EQ(int(user.Characters->size()), cards + 1);
  By.Wait("表示するプレゼントはありません").Tap("historyButton");
  EXPECT_NE(By.Read("PresentBoxHistoryPopup.list[0].receivedDate"), "");
}

// The present stays until there is room. Room can be bought with gems.
TEST_F(GiftsTest, ACardWaitsUntilThereIsRoom) {
  Player().Info.LimitCount->Character = int(Player().Characters.size());
  Player().Info.freeGem = CardFrameProduct()->MedalCount;
  Presents({{ContentType::Card, 10414, 1}});
  There.Leave();
  There.ToHome();
  OpenPopup("PresentBoxPopup");
  By.Wait("PresentBoxPopup.receiveButton").Tap("PresentBoxPopup.receiveButton");
  By.Wait("PresentBoxReceiveResultPopup").Tap("PresentBoxReceiveResultPopup.closeButton");
  EXPECT_EQ(By.Wait("CardFrameAddPopup").Read("cardFrameCountChange"), "10 → 20");
  By.Tap("decisionButton").Wait("交換が完了しました。").Tap("MessagePopup.closeButton");
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->TotalGem(), 0);
  By.Tap("PresentBoxPopup.receiveButton");
  Ok();
  EXPECT_EQ(Player().Characters.size(), 11u);
  // The player cannot pay for ten more places, and cannot choose the price.
  const ExchangeShopProductModel& product = *CardFrameProduct();
  for (const int price : {product.MedalCount, 0}) {
    ExchangeShopProductModel asked = product;
    asked.MedalCount = price;
    App::Get<ExchangeManager>().Run(App::Get<ExchangeManager>().AddCardFrame(asked));
    By.Wait("MessagePopup").Tap("MessagePopup.closeButton");
    EXPECT_EQ(Player().Info.LimitCount->Character, 20);
  }
}

TEST_F(GiftsTest, APresentCannotBeReceivedTwice) {
  Presents({{ContentType::Item, 2001, 500}});
  OpenPopup("PresentBoxPopup");
  By.Wait("マーカ × 500");
  Player().Presents.front()->ReceivedDate = ServerDate();
  const int gold = Player().Info.Gold();
  By.Tap("PresentBoxPopup.list[0].receiveButton").Wait("プレゼントエラー");
  By.Tap("MessagePopup.closeButton").WaitGone("MessagePopup");
  EXPECT_TRUE(By.Sees("PresentBoxPopup"));
  EXPECT_EQ(Player().Info.Gold(), gold);
}

TEST_F(GiftsTest, ThousandsOfPresentsComeInPages) {
  Presents(Contents(250, {ContentType::Item, 2001, 1}));
  OpenPopup("PresentBoxPopup");
  By.Wait("250件");
  auto* list = dynamic_cast<List*>(By.Find("PresentBoxPopup.list"));
  ASSERT_TRUE(list);
  EXPECT_EQ(list->Count(), 100u);
  list->MoveTo(list->Reach());
  By.Drag("PresentBoxPopup.list", {0, -300});
  EXPECT_EQ(list->Count(), 200u);
  EXPECT_GT(list->Offset(), 5000) << "the reader stays where the new ones begin";
  By.Tap("bulkReceiveButton").Tap("okButton");
  EXPECT_EQ(By.Read("ContentContextsPopup.list[0].amount"), "×100");
  Ok();
  EXPECT_EQ(list->Count(), 100u);
  EXPECT_EQ(App::Get<NoticeManager>().Presents.Get(), 150);
  list->MoveTo(list->Reach() - 50);
  App::Get<TouchRouter>().Hear({PointerEvent::Wheel, list->BoxOnScreen().Center(), 0, -1});
  By.Sleep(1);
  EXPECT_EQ(list->Count(), 150u) << "a wheel cannot pull it past its end";
}

// A hundred cards without room must not hide the presents behind them.
TEST_F(GiftsTest, AFullBoxOfCardsReceivesTheRest) {
  Contents contents(3, {ContentType::Item, 4001, 7});
  contents.resize(103, {ContentType::Card, 10414, 1});
  Presents(contents);
  Player().Info.LimitCount->Character = int(Player().Characters.size());
  There.Leave();
  There.ToHome();
  OpenPopup("PresentBoxPopup");
  By.Wait("103件").Tap("bulkReceiveButton").Tap("okButton");
  EXPECT_EQ(By.Read("ContentContextsPopup.list[0].amount"), "×21");
  Ok();
  By.Wait("100件");
  EXPECT_EQ(Player().Presents.size(), 100u) << "what was received lies apart from the player's record";
  By.Tap("historyButton").Wait("PresentBoxHistoryPopup.list[2]");
}

TEST_F(GiftsTest, EachDayStampsTheSheetOnce) {
  There.Leave();
  There.Begin().Wait("userName");
  EXPECT_FALSE(By.Sees("LoginBonusReceiveEffectPopup")) << "nothing new today";

  // The sheet of ten days is complete and starts again.
  There.Server->SetDate("20260520190000");
  for (const auto& bonus : Player().LoginBonuses) bonus->LastReceivedDate = "20260519190000";
  UserLoginBonusModel& daily = *Player().LoginBonuses.front();
  const std::size_t presents = Player().Presents.size();
  daily.TotalReceivedDay = 10;
  There.Leave();
  There.Begin();
  By.Wait("はじめての五日間").Tap("backgroundButton").Wait("はじめての五日間");  // the first tap ends the animation
  EXPECT_EQ(By.Find("cells[1].stamp")->Motion.Scale, Point(1, 1)) << "it has landed";
  By.Tap("backgroundButton").Wait("毎日の灯り");
  There.Arrive();
  EXPECT_EQ(daily.TotalReceivedDay, 11);
  ASSERT_EQ(Player().Presents.size(), presents + 3) << "two stamps, and what an earlier day's mission had earned";
  const auto begun = [](const auto& present) { return present->Message == "毎日の灯り 1日目"; };
  EXPECT_EQ(std::ranges::count_if(Player().Presents, begun), 2) << "the first day came before";
}

TEST_F(GiftsTest, SeasonsAndReturningPlayersHaveTheirOwnSheets) {
  constexpr int Daily = 1, First = 2, Back = 3, Spring = 4;
  const struct {
    const char* Day;
    std::map<int, int> Stamps;  // the number of stamps on each sheet of that day
  } days[] = {{"20260227", {{Daily, 1}, {First, 1}}},
              {"20260228", {{Daily, 2}, {First, 2}}},
              {"20260301", {{Daily, 3}, {First, 3}, {Spring, 1}}},
              {"20260308", {{Daily, 4}, {First, 4}, {Back, 1}, {Spring, 2}}},
              {"20260412", {{Daily, 5}, {First, 5}, {Back, 2}}},
              {"20270305", {{Daily, 6}, {Back, 3}, {Spring, 1}}}};
  Player().LoginBonuses.clear();
  const App::Scope scope(There.Server->Rules());
  for (const auto& [day, stamps] : days) {
    There.Server->SetDate(day + std::string("190000"));
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, Player(), form};
    PlayerEndpoints().at("loginBonus/list")(context);
    std::map<int, int> stamped;
    for (const auto& bonus : Player().LoginBonuses) {
      if (bonus->LastReceivedDate.starts_with(day)) stamped[bonus->LoginBonusId] = bonus->TotalReceivedDay;
    }
    EXPECT_EQ(stamped, stamps) << day;
  }
}

TEST_F(GiftsTest, AFullSheetOfBeginnersIsSeenUntilTheNextDay) {
  static constexpr int First = 2;
  const auto isSeen = [] {
    const auto bonuses = App::Get<LoginBonusManager>().GetBonuses();
    return std::ranges::count(bonuses, First, [](const auto& bonus) { return bonus->LoginBonusId; }) > 0;
  };
  const auto held = FindBy(Player().LoginBonuses, &UserLoginBonusModel::LoginBonusId, First);
  held->TotalReceivedDay = 4;
  There.Today("20270120190000");
  EXPECT_EQ(held->TotalReceivedDay, 5);
  EXPECT_TRUE(isSeen());
  There.Today("20270121190000");
  EXPECT_FALSE(isSeen());
  There.Leave();
  There.ToHome();
  EXPECT_FALSE(isSeen());
  EXPECT_EQ(held->TotalReceivedDay, 5) << "it does not begin anew";
}

// The sheet's shop opens on the same day.
TEST_F(GiftsTest, ANewSheetIsShownOnItsFirstDay) {
  There.Server->SetDate("20270120190000");
  App::Get<ServerTimer>().SetServerTime("20270120190000");
  std::vector<std::string> titles;
  for (By.Wait("LoginBonusReceiveEffectPopup"); By.Sees("LoginBonusReceiveEffectPopup"); By.Sleep(1)) {
    const std::string title = By.Read("LoginBonusReceiveEffectPopup.sheetView.title");
    if (titles.empty()) {
      By.Tap("LoginBonusReceiveEffectPopup.shopButton").Wait("ShopPopup").Back();
      By.WaitGone("ShopPopup");
    }
    if (titles.empty() || titles.back() != title) titles.push_back(title);
    By.Tap("LoginBonusReceiveEffectPopup.backgroundButton");
  }
  EXPECT_EQ(std::ranges::count(titles, "おかえりの灯り"), 1);
}

// On any screen that is open at that time.
TEST_F(GiftsTest, ANewDayBringsItsStampsAndPresents) {
  const auto begin = [this](const char* date) {
    There.Server->SetDate(date);
    App::Get<ServerTimer>().SetServerTime(date);
    By.Sleep(2);
  };
  Presents({});
  OpenPopup("PresentBoxPopup");
  By.Wait("表示するプレゼントはありません");
  begin("20260520190000");
  By.Wait("PresentBoxPopup.receiveButton").Tap("PresentBoxPopup.closeButton");

  const std::string sheet = By.Wait("LoginBonusReceiveEffectPopup").Read("LoginBonusReceiveEffectPopup.title");
  begin("20260521190000");
  while (By.Sees("LoginBonusReceiveEffectPopup")) By.Enter();
  By.Wait("DailyAppealPopup").Tap("nextStepButton");
  EXPECT_EQ(By.Wait("LoginBonusReceiveEffectPopup").Read("LoginBonusReceiveEffectPopup.title"), sheet);
  There.ReadGifts();

  Go(SceneNames::Logbo);
  By.Wait("LogboView");
  EXPECT_FALSE(By.Sees("LogboView.cells[3].stamp"));
  begin("20260522190000");
  EXPECT_TRUE(By.Sees("LogboView.cells[3].stamp"));
}

TEST_F(GiftsTest, ALoginBonusFromTheShopIsLockedUntilItIsBought) {
  ASSERT_TRUE(
      Update({{"m_login_bonus", R"([{"login_bonus_id": 1, "login_bonus_name": "毎日の灯り", "login_bonus_type": 1},
                             {"login_bonus_id": 9, "login_bonus_name": "金の灯り", "login_bonus_type": 5}])"},
              {"m_login_bonus_incentive", R"([{"login_bonus_id": 1, "day": 1, "content_type": 4, "content_id": 2001},
                                       {"login_bonus_id": 9, "day": 1, "content_type": 4, "content_id": 9001}])"},
              {"m_shop", R"([{"shop_id": 1, "shop_group_id": 5, "display_type": 4}])"},
              {"m_shop_group", R"([{"shop_group_id": 5, "content_type": 5, "content_id": 9, "content_amount": 1}])"}}));
  Go(SceneNames::Logbo);
  By.Wait("LogboView").Tap("金の灯り").Wait("ショップで購入すると受け取れます");
  auto bought = std::make_shared<UserLoginBonusModel>();
  bought->LoginBonusId = 9;
  bought->TotalReceivedDay = 1;
  UserResponse news;
  news.LoginBonuses.emplace().Added = {bought};
  App::Get<LoginBonusManager>().Merge(news);
  By.WaitGone("ショップで購入すると受け取れます").Wait("LoginBonusSheetView.stamp");
  EXPECT_EQ(By.Read("LoginBonusSheetView.title"), "金の灯り");
}

TEST_F(GiftsTest, MissionsGiveTheirRewardOnce) {
  Player().Missions = {{.MissionId = 11, .Count = 1, .Date = ServerDate()},
                       {.MissionId = 111, .Count = 3, .Date = ServerDate()},
                       {.MissionId = 201, .Count = 1, .Date = ServerDate()}};
  const std::int64_t gems = Player().Info.FreeGem();
  const std::size_t presents = Player().Presents.size();
  OpenPopup("MissionPopup");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:1/7");
  By.Tap("MissionPopup.missionElementView[0].button").Wait("以下報酬を直接配布いたしました。");
  Ok();
  EXPECT_EQ(App::Get<UserManager>().GetUser().Info->FreeGem(), gems + 5);
  EXPECT_EQ(App::Get<NoticeManager>().Missions.Get(), 2);

  // For all tabs: gems are added at once, items go to the present box.
  By.Tap("receiveAllButton").Wait("以下報酬を直接配布もしくはプレゼントボックスに贈りました。");
  Ok();
  EXPECT_EQ(Player().Info.FreeGem(), gems + 35);
  ASSERT_EQ(Player().Presents.size(), presents + 1);
  EXPECT_EQ(Player().Presents.back()->ContentId, 6002);
  EXPECT_EQ(App::Get<NoticeManager>().Missions.Get(), 0);

  // On the server, a new day has begun.
  Player().Missions = {{.MissionId = 11, .Count = 1, .Date = ServerDate()}};
  By.Tap("MissionPopup.closeButton").WaitGone("MissionPopup");
  OpenPopup("MissionPopup");
  By.Wait("ログインする");
  Player().Missions.front().Date = "20240101000000";
  By.Tap("MissionPopup.missionElementView[0].button").Wait("ミッションが更新されました。");
  EXPECT_EQ(Player().Info.FreeGem(), gems + 35);
}

TEST_F(GiftsTest, MissionsCountTheirEventAndEachOther) {
  const char* during = "20260410190000";  // an event that lasts until the middle of the month
  There.Server->SetDate(during);
  App::Get<ServerTimer>().SetServerTime(during);
  Player().Missions.clear();
  {
    const App::Scope scope(There.Server->Rules());
    for (int i = 0; i < 10; ++i) CountMissions(Player(), "event/won", 4001);
    for (const char* call : {"day/begun", "battle/won", "battle/won", "character/training/start", "league/fought"})
      CountMissions(Player(), call);
  }
  OpenPopup("MissionPopup");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:5/7") << "four, and the one for four";
  By.Tap("花火大会");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:1/4") << "and one that came too late";
  By.Wait("挑戦期間:2026/04/01 00:00 ~ 2026/04/16 00:00").Wait("受取期間:2026/04/16 00:00").Wait("終了");
  EXPECT_FALSE(By.Sees("こたつ船"));
  EXPECT_FALSE(By.Sees("腕だめし")) << "waits for a story";
}

TEST_F(GiftsTest, WhenAnEventEndsItsMissionsMakeRoom) {
  There.Today("20260415190000");
  OpenPopup("MissionPopup");
  By.Tap("花火大会");
  There.Today("20260416000100");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:1/7");
}

TEST_F(GiftsTest, SomeMissionsBeginWhenTheyAreBought) {
  const auto count = [this] {
    const App::Scope scope(There.Server->Rules());
    for (int i = 0; i < 10; ++i) CountMissions(Player(), "battle/won");
  };
  count();
  OpenPopup("MissionPopup");
  By.Tap("旅の手形").Wait("ショップで購入することで解放されます。").Wait("未開放");
  {
    const App::Scope scope(There.Server->Rules());
    const std::map<std::string, std::string> form;
    CallContext context{*There.Server, Player(), form};
    UserResponse answer;
    EXPECT_TRUE(Give(context, {ContentType::Mission, 10, 1}, answer));
  }
  By.Tap("MissionPopup.shopButton").Wait("ShopPopup").Wait("旅の手形").Back();
  By.WaitGone("ShopPopup").WaitGone("未開放");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:0/4") << "from now on";
  count();
  By.Tap("MissionPopup.closeButton").WaitGone("MissionPopup");
  OpenPopup("MissionPopup");
  By.Tap("旅の手形");
  EXPECT_EQ(By.Read("MissionPopup.totalAchievement"), "達成状況:1/4");
  By.Tap("確認").Wait("ミッション達成！");
  EXPECT_EQ(Player().Presents.back()->Message, "ミッション報酬：クエストを10回クリアする");
}

TEST_F(GiftsTest, AMissionTellsWhatItAsksFor) {
  EXPECT_EQ(MissionDescriptionToString(
                {.MissionDescription = "{rarity}を{count}枚、{count}日", .MissionCondition = 310, .MissionCount = 3}),
            "SR+を3枚、3日");
  UserMissionElement element{.MissionId = 201,
                             .RewardReceivableDate = "20300102030405",
                             .ButtonType = MissionEnums::MissionButtonType::Receive};
  EXPECT_EQ(element.Warning(), "受取期間:2030/01/02 03:04");
  UserMissionModel missions;
  missions.UserMissionGroups = {
      {.MissionGroupId = 1, .Elements = {{.MissionId = 1}, {.MissionId = 3}, {.MissionId = 5}, {.MissionId = 7}}}};
  missions.OnReceivedToMutateModels({7, 3, 99});
  std::vector<int> order;
  for (const UserMissionElement& one : missions.UserMissionGroups[0].Elements) order.push_back(one.MissionId);
  EXPECT_EQ(order, (std::vector{1, 5, 3, 7}));
}

}  // namespace
