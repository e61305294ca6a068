#include "game/shop/shop_rules.h"

#include <algorithm>
#include <limits>

#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/queries.h"
#include "game/player/user_info_model.h"
#include "game/quest/quest_rules.h"

using enum TimeEnums::Term;

namespace {

struct LimitTerm {
  TimeEnums::Term Term;
  int UserPurchaseHistoryModel::* Count;
  const char* Reset;
};
constexpr LimitTerm LimitTerms[] = {{Hour, &UserPurchaseHistoryModel::Hourly, "毎時0分にリセット"},
                                    {HalfDay, &UserPurchaseHistoryModel::HalfDay, "毎日0時と12時にリセット"},
                                    {Day, &UserPurchaseHistoryModel::Today, "毎日0時リセット"},
                                    {Week, &UserPurchaseHistoryModel::Weekly, "日曜0時にリセット"},
                                    {Month, &UserPurchaseHistoryModel::Total, "毎月1日0時にリセット"}};
constexpr LimitTerm ForEver{Expired, &UserPurchaseHistoryModel::Total, ""};

const LimitTerm& TermOf(const ShopModel& shop) {
  const auto found = std::ranges::find(LimitTerms, shop.PurchaseLimitTerm, &LimitTerm::Term);
  return found == std::end(LimitTerms) ? ForEver : *found;
}

const UserPurchaseHistoryModel* HistoryOf(const ShopModel& shop, const Buyer& buyer) {
  const auto found = buyer.Bought.find(shop.ShopId);
  return found == buyer.Bought.end() ? nullptr : &found->second;
}

constexpr AgeBracket Brackets[] = {
    {ShopEnums::PurchaseAgeLimitType::NONE, "", 0},
    {ShopEnums::PurchaseAgeLimitType::SMALL, "16歳未満", 5000},
    {ShopEnums::PurchaseAgeLimitType::MEDIUM, "16〜19歳", 20000},
    {ShopEnums::PurchaseAgeLimitType::UNLIMITED, "20歳以上", std::numeric_limits<int>::max()}};

}  // namespace

int LatestQuestSeries(const QuestRecords& records) {
  int latest = 0;
  for (const auto& record : records) latest = std::max(latest, SeriesOf(record->QuestEpId).QuestSeriesId);
  return latest;
}

PurchaseTypes PurchaseTypeOf(const ShopModel& shop) {
  if (shop.PurchasePrice > 0) return PurchaseTypes::Cash;
  return shop.PurchaseAds.value_or(-1) != -1 ? PurchaseTypes::WatchAds : PurchaseTypes::Unknow;
}

std::string PriceOf(const ShopModel& shop) {
  const PurchaseTypes type = PurchaseTypeOf(shop);
  if (type == PurchaseTypes::WatchAds) return "広告視聴によって入手";
  return type == PurchaseTypes::Cash ? "¥" + ToCurrencyString(shop.PurchasePrice) : "";
}

bool IsReleased(const ShopModel& shop, const Buyer& buyer) {
  if (!IsLive(shop) || buyer.Level < shop.ShopOpenLevel || buyer.QuestSeries < shop.ShopOpenQuest) return false;
  if (shop.ShopOpenTime < 1) return true;
  const auto since = ParseDate(buyer.TutorialCompleteDate, ServerDateFormat);
  return since && App::Get<ServerTimer>().GetServerTimeNow() <= *since + std::chrono::hours(shop.ShopOpenTime);
}

std::string EndOfSale(const ShopModel& shop, const Buyer& buyer) {
  const auto since = ParseDate(buyer.TutorialCompleteDate, ServerDateFormat);
  if (shop.ShopOpenTime < 1 || !since) return shop.CloseAt;
  const std::string end = FormatDate(*since + std::chrono::hours(shop.ShopOpenTime), ServerDateFormat);
  return shop.CloseAt.empty() ? end : std::min(end, shop.CloseAt);
}

int RemainingLimitCount(const ShopModel& shop, const Buyer& buyer) {
  const int limit = shop.PurchaseLimit.value_or(0);
  const UserPurchaseHistoryModel* bought = HistoryOf(shop, buyer);
  if (limit <= 0) return 1;
  if (!bought) return limit;
  const int left = limit - bought->*TermOf(shop).Count;
  if (shop.PurchaseLimitTerm != Expired) return left;
  // A pass can be bought again when its login bonus is over.
  bool isPass = false, isRunning = false;
  for (const ShopGroupModel& content : ShopGroupMap.Find(shop.ShopGroupId)) {
    if (content.ContentType != ContentType::LoginBonus) continue;
    isPass = true;
    isRunning |= buyer.LoginBonuses.contains(content.ContentId);
  }
  return !isPass ? left : isRunning ? std::max(left, 0) : limit;
}

bool IsUnderLimited(const ShopModel& shop, const Buyer& buyer) {
  return HistoryOf(shop, buyer) && RemainingLimitCount(shop, buyer) < 1;
}

std::string LimitedOpenMessage(const ShopModel& shop) { return TermOf(shop).Reset; }

std::vector<const ShopModel*> GetReleasedSortedShops(ShopModel::DisplayTypes type, const Buyer& buyer) {
  auto shops = GetSortedShops(type, [&](const ShopModel& shop) { return IsUnderLimited(shop, buyer); });
  std::erase_if(shops, [&](const ShopModel* shop) { return !IsReleased(*shop, buyer); });
  // DisplayOverride: a product replaces another one until it is sold out.
  std::set<int> hidden;
  for (const ShopModel* shop : shops) {
    if (shop->DisplayOverride > 0) hidden.insert(IsUnderLimited(*shop, buyer) ? shop->ShopId : shop->DisplayOverride);
  }
  std::erase_if(shops, [&](const ShopModel* shop) { return hidden.contains(shop->ShopId); });
  return shops;
}

std::vector<const ShopModel*> GetLiberatedMdShops(int level, int levelBefore) {
  std::vector<const ShopModel*> shops;
  for (const ShopModel& shop : ShopMap) {
    const int opens = shop.ShopOpenLevel;
    if (level > 1 && opens != 1 && levelBefore < opens && opens <= level) shops.push_back(&shop);
  }
  return shops;
}

ShopModel::DisplayTypes DefineFromTransitionId(int shopId) {
  const ShopModel* shop = ShopMap.Find(shopId);
  return shop ? shop->DisplayType : ShopModel::DisplayTypes::Gem;
}

const AgeBracket& BracketOf(ShopEnums::PurchaseAgeLimitType type) {
  const auto found = std::ranges::find(Brackets, type, &AgeBracket::Type);
  return found == std::end(Brackets) ? Brackets[0] : *found;
}

bool NeedUpdateAgeLimit(const std::optional<PurchaseLimit>& limit) {
  using enum ShopEnums::PurchaseAgeLimitType;
  if (!limit || BracketOf(limit->LimitType).Type == NONE || limit->LastModifyDate.empty()) return true;
  const auto& timer = App::Get<ServerTimer>();
  return limit->LimitType != UNLIMITED && !timer.IsSameMonth(timer.Parse(limit->LastModifyDate));
}
