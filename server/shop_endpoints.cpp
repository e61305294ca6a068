// The shop: available products, and purchases by receipt.
#include <algorithm>

#include "game/core/server_timer.h"
#include "game/shop/store_receipt.h"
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

std::shared_ptr<Purchases> BookOf(Visit& visit) {
  const auto book = visit.Server.World.EditOrAdd(Books, visit.Player.UserId);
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
void Deliver(Visit& visit, Purchases& book, const ShopModel& shop, ShopPurchaseResponse& answer) {
  book.Purse -= shop.PurchasePrice;
  book.Sales.push_back({.ShopId = shop.ShopId, .Price = shop.PurchasePrice, .Date = ServerDate()});
  for (const ShopGroupModel& row : ShopGroupMap.Find(shop.ShopGroupId)) {
    const ContentContextModel content = ContentOf(row);
    if (!Give(visit, content, answer)) SendPresent(visit.Player, content, shop.ShopName);
    if (content.ContentType == ContentType::LoginBonus) {
      answer.UserLoginBonuses.push_back(LoginBonusOf(visit.Player, content.ContentId));
      StampLoginBonus(visit.Player, *answer.UserLoginBonuses.back());
    }
  }
  answer.LoginBonuses.reset();  // UserLoginBonuses has them
  answer.PurchaseHistories = {HistoryOf(book, shop)};
  answer.UserNotice = NoticesOf(visit.Player);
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
ShopPurchaseResponse Settle(Visit& visit, int shopId, const std::string& text) {
  const auto receipt = ReadReceipt(text, visit.Server.Settings().StoreSecret);
  const ShopModel* shop = receipt ? ShopMap.Find(std::atoi(receipt->ProductId.c_str())) : nullptr;
  if (!shop || (shopId != 0 && shopId != shop->ShopId) ||
      !App::Get<ServerTimer>().IsValidityDateTime(shop->ReleaseAt, ""))
    return visit.Refuse<ShopPurchaseResponse>(Status::InvalidReceipt);
  const auto book = BookOf(visit);
  ShopPurchaseResponse answer;
  const auto owner = visit.Server.World.Read(Receipts, receipt->TransactionId);
  if (!owner || *owner == visit.Player.UserId) TellGoods(*shop, answer);
  if (owner) {
    visit.Status = Status::AlreadyReceived;
    answer.PurchaseHistories = {HistoryOf(*book, *shop)};
    answer.Info.emplace().freeGem = visit.Player.Info.freeGem;
    answer.Info->paidGem = visit.Player.Info.paidGem;
    answer.Items.emplace().Updated = visit.Player.Items;
    return answer;
  }
  if (IsUnderLimited(*shop, BuyerOf(visit.Player, *book)) || !CanPay(visit.Player, *book, shop->PurchasePrice))
    return visit.Refuse<ShopPurchaseResponse>(Status::OverLimitCount);
  visit.Server.World.Add(Receipts, receipt->TransactionId, visit.Player.UserId);
  Deliver(visit, *book, *shop, answer);
  return answer;
}

ShopPurchaseResponse Purchase(Visit& visit) { return Settle(visit, visit.Int("shopId"), visit.Text("receipt")); }

ShopPurchaseResponse Pending(Visit& visit) {
  const auto purchases = FromJson<std::vector<PendingPurchase>>(visit.Text("purchases"));
  if (!purchases || purchases->size() != 1) return visit.Refuse<ShopPurchaseResponse>(Status::InvalidParameter);
  return Settle(visit, std::atoi(purchases->front().ShopId.c_str()), purchases->front().Receipt);
}

ShopPurchaseResponse WatchedAd(Visit& visit) {
  const ShopModel* shop = ShopMap.Find(visit.Int("shopId"));
  if (!shop || PurchaseTypeOf(*shop) != PurchaseTypes::WatchAds)
    return visit.Refuse<ShopPurchaseResponse>(Status::NotAdsShopItem);
  const auto book = BookOf(visit);
  const Buyer buyer = BuyerOf(visit.Player, *book);
  if (!IsReleased(*shop, buyer) || IsUnderLimited(*shop, buyer))
    return visit.Refuse<ShopPurchaseResponse>(Status::OverLimitCount);
  ShopPurchaseResponse answer;
  TellGoods(*shop, answer);
  Deliver(visit, *book, *shop, answer);
  return answer;
}

// Called before the store asks for money: checks whether the purchase would succeed.
UserResponse PreCheck(Visit& visit) {
  const ShopModel* shop = ShopMap.Find(visit.Int("shopId"));
  if (!shop || PurchaseTypeOf(*shop) != PurchaseTypes::Cash) return visit.Refuse(Status::InvalidParameter);
  const auto book = BookOf(visit);
  const Buyer buyer = BuyerOf(visit.Player, *book);
  if (!IsReleased(*shop, buyer)) return visit.Refuse(Status::OverLimitedDuration);
  if (NeedUpdateAgeLimit(visit.Player.Info.PurchaseLimit)) return visit.Refuse(Status::AgeLimitNeedUpdate);
  if (IsUnderLimited(*shop, buyer) || !CanPay(visit.Player, *book, shop->PurchasePrice))
    return visit.Refuse(Status::OverLimitCount);
  return {};
}

// The player opens the shop, so its products are no longer new.
ShopGetUserDataResponse GetUserData(Visit& visit) {
  const auto book = BookOf(visit);
  std::ranges::copy(NewProducts(visit), std::back_inserter(book->Seen));
  ShopGetUserDataResponse answer;
  answer.PurchaseHistories = HistoriesOf(*book);
  answer.UserNotice.emplace().ShopIds.emplace();
  return answer;
}

UserResponse UpdateAgeLimit(Visit& visit) {
  using enum ShopEnums::PurchaseAgeLimitType;
  const auto type = ShopEnums::PurchaseAgeLimitType(visit.Int("limitType"));
  if (type != SMALL && type != MEDIUM && type != UNLIMITED) return visit.Refuse(Status::InvalidParameter);
  UserResponse answer;
  answer.Info.emplace().PurchaseLimit = visit.Player.Info.PurchaseLimit =
      PurchaseLimit{.LimitType = type, .LastModifyDate = ServerDate()};
  return answer;
}

ShopStoneHistoryResponse StoneHistory(Visit& visit) {
  ShopStoneHistoryResponse answer;
  answer.GemTransactions = GemHistoryOf(visit.Server.World, visit.Player, visit.Int("lastEntryNum"));
  return answer;
}

}  // namespace

std::vector<int> NewProducts(Visit& visit) {
  const auto book = BookOf(visit);
  const Buyer buyer = BuyerOf(visit.Player, *book);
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
