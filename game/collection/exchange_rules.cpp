#include "game/collection/exchange_rules.h"

#include <algorithm>
#include <limits>

#include "game/core/server_timer.h"
#include "game/core/term.h"

using enum TimeEnums::Term;

const ExchangeShopProductModel& RowOf(const UserExchangeProductModel& product) {
  return ExchangeShopProductListMap.OrFirst(product.ProductId);
}

int GetExchangedCount(const UserExchangeProductModel& product) {
  if (product.ExchangedCount == 0 || product.LastExchangeDate.empty()) return product.ExchangedCount;
  const ExchangeShopProductModel& row = RowOf(product);
  const bool counts = row.ExchangeLimit < 0 || IsInTerm(row.ExchangeLimitTerm, product.LastExchangeDate);
  return counts ? product.ExchangedCount : 0;
}

int GetExchangeableCount(const UserExchangeProductModel& product) {
  const int limit = RowOf(product).ExchangeLimit;
  return limit < 0 ? -1 : std::max(limit - GetExchangedCount(product), 0);
}

bool ShouldBadge(const ExchangeShopProductModel& row) { return row.MedalCount == 0 || row.DisplayBadge == 1; }

bool CanYouExchange(const UserExchangeProductModel& product) {
  return GetExchangeableCount(product) != 0 || ShouldBadge(RowOf(product));
}

bool IsCardFrameAddProduct(const ExchangeShopProductModel& row) {
  return row.ContentType == ContentType::CardFrame && row.ContentId == 1;
}

void Count(UserExchangeProductModel& product, std::int64_t units) {
  constexpr std::int64_t most = std::numeric_limits<int>::max();
  product.ExchangedCount = int(std::min(GetExchangedCount(product) + units, most));
  product.LastExchangeDate = App::Get<ServerTimer>().ToString();
}

void Sort(std::vector<UserExchangeProductModel>& products) {
  std::ranges::stable_sort(products, std::greater(), [](const UserExchangeProductModel& product) {
    return std::pair(CanYouExchange(product), RowOf(product).DisplayNum);
  });
}

std::string ResetNote(int shopId) {
  constexpr std::pair<TimeEnums::Term, const char*> notes[] = {{Month, "毎月1日0時リセット"},
                                                               {Week, "毎週日曜0時リセット"},
                                                               {Day, "毎日0時リセット"},
                                                               {HalfDay, "毎日0時・12時リセット"},
                                                               {Hour, "1時間ごとにリセット"}};
  for (const auto& [term, note] : notes) {
    for (const ExchangeShopProductModel& row : ExchangeShopProductMap.Find(shopId)) {
      if (row.ExchangeLimit >= 0 && row.ExchangeLimitTerm == term) return note;
    }
  }
  return "";
}

std::vector<const ExchangeShopModel*> GetLiberatedMExchangeShopsBy(int rank, int previousRank) {
  std::vector<const ExchangeShopModel*> shops;
  if (previousRank == 0 && rank == 1) return shops;  // the rank of every new player
  for (const ExchangeShopProductModel& row : ExchangeShopProductListMap) {
    const ExchangeShopModel* shop = ExchangeShopMap.Find(row.ExchangeShopId);
    const bool isNew = row.TriggerPvpRank >= 0 && row.TriggerPvpRank <= rank && row.TriggerPvpRank > previousRank;
    if (shop && isNew && std::ranges::find(shops, shop) == shops.end()) shops.push_back(shop);
  }
  return shops;
}
