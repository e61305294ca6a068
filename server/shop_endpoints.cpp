// The shop: available products, and purchases by receipt.
#include <algorithm>

#include "game/core/server_timer.h"
#include "game/shop/store_receipt.h"
#include "server/game_server.h"
#include "server/gem_history.h"
#include "server/gifts.h"

namespace {

// No real money is spent. Each player gets play money on the first of each month.
constexpr int YenEachMonth = 5000, MostYen = 10000;

struct Sale {
  RECORD((int, ShopId, "shop"), (int, Price, "price"), (std::string, Date, "date"))
};
struct Purchases {
  RECORD((std::vector<Sale>, Sales, "sales"), (int, Purse, "purse"), (int, Month, "month"),  // months since year 0
         (std::vector<int>, Seen, "seen"))                                                   // ids of products
};
constexpr Kind<Purchases> Books{"purchases"};
constexpr Kind<std::string> Receipts{"receipt"};  // the buyer, by transaction id

std::shared_ptr<Purchases> BookOf(CallContext& context) {
  const auto book = context.World.EditOrAdd(Books, context.Player.UserId);
  const std::chrono::year_month_day today(DayOf(Now()));
  const int month = int(today.year()) * 12 + int(unsigned(today.month()));
  const int since = book->Month == 0 ? 1 : std::clamp(month - book->Month, 0, MostYen / YenEachMonth);
  book->Purse = std::min(book->Purse + since * YenEachMonth, MostYen);
  book->Month = month;
  return book;
}

UserPurchaseHistoryModel HistoryOf(const Purchases& book, const ShopModel& shop) {
  const auto& timer = App::Get<ServerTimer>();
  UserPurchaseHistoryModel history{.ShopId = shop.ShopId};
  for (const Sale& sale : book.Sales) {
    if (sale.ShopId != shop.ShopId) continue;
    const DateTime date = timer.Parse(sale.Date);
    history.Total += shop.PurchaseLimitTerm != TimeEnums::Term::Month || timer.IsSameMonth(date);
    history.Weekly += timer.IsSameWeek(date);
    history.Today += timer.IsToday(date);
    history.HalfDay += !timer.IsOverHalfDay(date);
    history.Hourly += timer.IsSameHour(date);
  }
  return history;
}

std::vector<UserPurchaseHistoryModel> HistoriesOf(const Purchases& book) {
  std::vector<UserPurchaseHistoryModel> histories;
  for (const ShopModel& shop : ShopMap) {
    if (std::ranges::count(book.Sales, shop.ShopId, &Sale::ShopId) > 0) histories.push_back(HistoryOf(book, shop));
  }
  return histories;
}

Buyer BuyerOf(const Account& player, const Purchases& book) {
  Buyer buyer{.Level = player.Info.Level(),
              .QuestSeries = LatestQuestSeries(player.Quests),
              .TutorialCompleteDate = player.Info.TutorialCompleteDate()};
  for (const auto& history : HistoriesOf(book)) buyer.Bought[history.ShopId] = history;
  for (const auto& bonus : player.LoginBonuses) buyer.LoginBonuses.insert(bonus->LoginBonusId);
  return buyer;
}

// Checks the play money and the monthly limit for the player's age.
bool CanPay(const Account& player, const Purchases& book, int price) {
  const auto& timer = App::Get<ServerTimer>();
  std::int64_t month = price;
  for (const Sale& sale : book.Sales) month += timer.IsSameMonth(timer.Parse(sale.Date)) ? sale.Price : 0;
  const auto age = player.Info.PurchaseLimit.value_or(PurchaseLimit()).LimitType;
  return price <= book.Purse && month <= BracketOf(age).YenInMonth;
}

// Adds everything at once. Things without room go into the present box.
void Deliver(CallContext& context, Purchases& book, const ShopModel& shop, ShopPurchaseResponse& answer) {
  book.Purse -= shop.PurchasePrice;
  book.Sales.push_back({.ShopId = shop.ShopId, .Price = shop.PurchasePrice, .Date = ServerDate()});
  for (const ShopGroupModel& row : ShopGroupMap.Find(shop.ShopGroupId)) {
    const ContentContextModel content = ContentOf(row);
    if (!Give(context, content, answer)) SendPresent(context.Player, content, shop.ShopName);
    if (content.ContentType == ContentType::LoginBonus) {
      answer.UserLoginBonuses.push_back(LoginBonusOf(context.Player, content.ContentId));
      StampLoginBonus(context.Player, *answer.UserLoginBonuses.back());
    }
  }
  answer.LoginBonuses.reset();  // UserLoginBonuses has them
  answer.PurchaseHistories = {HistoryOf(book, shop)};
  answer.UserNotice = NoticesOf(context.Player);
}

void TellGoods(const ShopModel& shop, ShopPurchaseResponse& answer) {
  for (const ShopGroupModel& row : ShopGroupMap.Find(shop.ShopGroupId)) {
    answer.Presents.push_back(std::make_shared<PresentModel>());
    answer.Presents.back()->ContentType = row.ContentType;
    answer.Presents.back()->ContentId = row.ContentId;
    answer.Presents.back()->ContentAmount = row.ContentAmount;
  }
}

// Each receipt is valid once. It stays valid when the product's sale ends after the payment, but not before the sale
// begins.
ShopPurchaseResponse Settle(CallContext& context, int shopId, const std::string& text) {
  const auto receipt = ReadReceipt(text, context.Server.Settings().StoreSecret);
  const ShopModel* shop = receipt ? ShopMap.Find(std::atoi(receipt->ProductId.c_str())) : nullptr;
  if (!shop || (shopId != 0 && shopId != shop->ShopId) ||
      !App::Get<ServerTimer>().IsValidityDateTime(shop->ReleaseAt, ""))
    return context.Refuse(Status::InvalidReceipt);
  const auto book = BookOf(context);
  ShopPurchaseResponse answer;
  const auto owner = context.World.Read(Receipts, receipt->TransactionId);
  if (!owner || *owner == context.Player.UserId) TellGoods(*shop, answer);
  if (owner) {
    context.Status = Status::AlreadyReceived;
    answer.PurchaseHistories = {HistoryOf(*book, *shop)};
    answer.Info.emplace().freeGem = context.Player.Info.freeGem;
    answer.Info->paidGem = context.Player.Info.paidGem;
    answer.Items.emplace().Updated = context.Player.Items;
    return answer;
  }
  if (IsUnderLimited(*shop, BuyerOf(context.Player, *book)) || !CanPay(context.Player, *book, shop->PurchasePrice))
    return context.Refuse(Status::OverLimitCount);
  context.World.Add(Receipts, receipt->TransactionId, context.Player.UserId);
  Deliver(context, *book, *shop, answer);
  return answer;
}

ShopPurchaseResponse Purchase(CallContext& context) {
  return Settle(context, context.Int("shopId"), context.Text("receipt"));
}

ShopPurchaseResponse Pending(CallContext& context) {
  const auto purchases = FromJson<std::vector<PendingPurchase>>(context.Text("purchases"));
  if (!purchases || purchases->size() != 1) return context.Refuse(Status::InvalidParameter);
  return Settle(context, std::atoi(purchases->front().ShopId.c_str()), purchases->front().Receipt);
}

ShopPurchaseResponse WatchedAd(CallContext& context) {
  const ShopModel* shop = ShopMap.Find(context.Int("shopId"));
  if (!shop || PurchaseTypeOf(*shop) != PurchaseTypes::WatchAds) return context.Refuse(Status::NotAdsShopItem);
  const auto book = BookOf(context);
  const Buyer buyer = BuyerOf(context.Player, *book);
  if (!IsReleased(*shop, buyer) || IsUnderLimited(*shop, buyer)) return context.Refuse(Status::OverLimitCount);
  ShopPurchaseResponse answer;
  TellGoods(*shop, answer);
  Deliver(context, *book, *shop, answer);
  return answer;
}

// Called before the store asks for money: checks whether the purchase would succeed.
UserResponse PreCheck(CallContext& context) {
  const ShopModel* shop = ShopMap.Find(context.Int("shopId"));
  if (!shop || PurchaseTypeOf(*shop) != PurchaseTypes::Cash) return context.Refuse(Status::InvalidParameter);
  const auto book = BookOf(context);
  const Buyer buyer = BuyerOf(context.Player, *book);
  if (!IsReleased(*shop, buyer)) return context.Refuse(Status::OverLimitedDuration);
  if (NeedUpdateAgeLimit(context.Player.Info.PurchaseLimit)) return context.Refuse(Status::AgeLimitNeedUpdate);
  if (IsUnderLimited(*shop, buyer) || !CanPay(context.Player, *book, shop->PurchasePrice))
    return context.Refuse(Status::OverLimitCount);
  return {};
}

// The player opens the shop, so its products are no longer new.
ShopGetUserDataResponse GetUserData(CallContext& context) {
  const auto book = BookOf(context);
  std::ranges::copy(NewProducts(context), std::back_inserter(book->Seen));
  ShopGetUserDataResponse answer;
  answer.PurchaseHistories = HistoriesOf(*book);
  answer.UserNotice.emplace().ShopIds.emplace();
  return answer;
}

UserResponse UpdateAgeLimit(CallContext& context) {
  using enum ShopEnums::PurchaseAgeLimitType;
  const auto type = ShopEnums::PurchaseAgeLimitType(context.Int("limitType"));
  if (type != SMALL && type != MEDIUM && type != UNLIMITED) return context.Refuse(Status::InvalidParameter);
  context.Player.Info.PurchaseLimit = PurchaseLimit{.LimitType = type, .LastModifyDate = ServerDate()};
  return {};
}

ShopStoneHistoryResponse StoneHistory(CallContext& context) {
  ShopStoneHistoryResponse answer;
  answer.GemTransactions = GemHistoryOf(context.World, context.Player, context.Int("lastEntryNum"));
  return answer;
}

}  // namespace

std::vector<int> NewProducts(CallContext& context) {
  const auto book = BookOf(context);
  const Buyer buyer = BuyerOf(context.Player, *book);
  std::vector<int> ids;
  for (const ShopModel& shop : ShopMap) {
    if (IsReleased(shop, buyer) && std::ranges::count(book->Seen, shop.ShopId) == 0) ids.push_back(shop.ShopId);
  }
  return ids;
}

void AddShopEndpoints(Endpoints& endpoints) {
  endpoints["shop/getUserData"] = Answers<GetUserData>();
  endpoints["shop/preCheckPurchase"] = Answers<PreCheck>();
  endpoints["shop/purchase"] = Answers<Purchase>();
  endpoints["shop/pending"] = Answers<Pending>();
  endpoints["shop/ads"] = Answers<WatchedAd>();
  endpoints["shop/updateAgeLimit"] = Answers<UpdateAgeLimit>();
  endpoints["shop/stoneHistory"] = Answers<StoneHistory>();
}
