// The exchange shops.
#include <algorithm>
#include <limits>

#include "game/collection/exchange_manager.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/master/consts.h"
#include "game/master/queries.h"
#include "game/master/reward_rows.h"
#include "game/player/league_ranks.h"
#include "server/gifts.h"

namespace {

struct Exchanges {
  RECORD((std::vector<UserExchangeProductModel>, Products, "products"))
};
constexpr Kind<Exchanges> Books{"exchanges"};  // by the player's id

// The highest league rank that the player has ever reached.
int BestRank(const Account& player) {
  int best = 0;
  for (const LeagueRankModel& rank : LeagueRankMap.All()) {
    if (HasReached(player.Info.Leagues, rank)) best = std::max(best, rank.LeagueRankId);
  }
  return best;
}

// Things that a player can only own once.
bool IsUnique(ContentType type) { return type == ContentType::Achievement || type == ContentType::Customized; }

UserExchangeProductModel ProductFor(const Account& player, const Exchanges* book, const ExchangeShopProductModel& row) {
  const int id = row.ExchangeShopProductId;
  const auto* known = book ? FindBy(book->Products, &UserExchangeProductModel::ProductId, id) : nullptr;
  UserExchangeProductModel product = known ? *known : UserExchangeProductModel{.ProductId = id};
  product.ShouldDisplay = row.TriggerPvpRank < 0 || BestRank(player) >= row.TriggerPvpRank;
  if (IsUnique(row.ContentType) && Owned(player, ContentOf(row)) > 0) {
    product.ExchangedCount = std::max(row.ExchangeLimit, 1);
    product.LastExchangeDate.clear();  // without a date the limit never resets
  }
  return product;
}

std::vector<UserExchangeModel> ShopsFor(World& world, const Account& player) {
  const auto book = world.Read(Books, player.UserId);
  std::vector<UserExchangeModel> shops;
  for (const ExchangeShopModel& row : ExchangeShopMap) {
    if (!IsLive(row)) continue;
    UserExchangeModel& shop = shops.emplace_back();
    shop.CanTransit = 1;
    shop.ShopId = row.ExchangeShopId;
    shop.Medals = Owned(player, {ContentType::Item, row.MedalId, 0});
    for (const ExchangeShopProductModel& product : ExchangeShopProductMap.Find(row.ExchangeShopId))
      shop.Products.push_back(ProductFor(player, book.get(), product));
    Sort(shop.Products);
  }
  return shops;
}

UserResponse GetUserData(CallContext& context) {
  UserResponse answer;
  answer.Exchanges = ShopsFor(context.World, context.Player);
  return answer;
}

// Takes the price and counts the exchange. Returns Success or why it failed. The price comes from the master data, not
// from the client.
int Buy(CallContext& context, const ExchangeShopProductModel& row, std::int64_t units, UserResponse& answer) {
  World& world = context.World;
  const ExchangeShopModel& shop = ExchangeShopMap.OrFirst(row.ExchangeShopId);
  if (!IsLive(shop)) return Status::DurationError;
  const auto book = world.EditOrAdd(Books, context.Player.UserId);
  UserExchangeProductModel product = ProductFor(context.Player, book.get(), row);
  const int left = GetExchangeableCount(product);
  if (product.ShouldDisplay != 1 || units < 1) return Status::NotMatchCondition;
  if ((left >= 0 && units > left) || (IsUnique(row.ContentType) && units > 1)) return Status::LimitCountError;
  constexpr std::int64_t most = std::numeric_limits<int>::max();
  const std::int64_t dearest = std::max({row.MedalCount, row.ContentAmount, 1});
  if (units > most / dearest || !Pay(context, {ContentType::Item, shop.MedalId, int(row.MedalCount * units)}, answer))
    return shop.MedalId == ItemConst::FreeGemId ? Status::NotEnoughGems : Status::NotEnoughMedals;
  Count(product, units);
  std::erase_if(book->Products, [&](const auto& one) { return one.ProductId == product.ProductId; });
  book->Products.push_back(product);
  return Status::Success;
}

// Rewards go into the present box when there is no room.
UserExchangeResultModel Exchange(CallContext& context) {
  const ExchangeShopProductModel* row = ExchangeShopProductListMap.Find(context.Int("exchangeShopProductId"));
  const std::int64_t units = context.Int("exchangeUnit");
  if (!row || row->ExchangeShopId != context.Int("exchangeShopId") || row->ContentType == ContentType::CardFrame)
    return context.Refuse(Status::NotMatchCondition);
  UserExchangeResultModel answer;
  answer.ExchangeShopId = row->ExchangeShopId;
  if (const int fault = Buy(context, *row, units, answer); fault != Status::Success) return context.Refuse(fault);
  // Cards are given one by one, so that as many as possible fit.
  ContentContextModel wares = ContentOf(*row);
  const int all = int(row->ContentAmount * units);
  wares.Amount = IsCard(row->ContentType) ? 1 : all;
  int waiting = 0;
  for (int i = 0; i < all; i += wares.Amount) {
    if (Give(context, wares, answer)) continue;
    SendPresent(context.Player, wares, ExchangeShopMap.OrFirst(row->ExchangeShopId).ExchangeShopName);
    waiting += wares.Amount;
  }
  if (waiting > 0) answer.PresentedContexts.push_back({wares.ContentType, wares.ContentId, waiting});
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

UserExchangeResultModel AddCardFrame(CallContext& context) {
  const ExchangeShopProductModel* row = ExchangeShopProductListMap.Find(context.Int("exchangeShopProductId"));
  if (!row || row->ContentType != ContentType::CardFrame || row->MedalCount != context.Int("gemCount") ||
      row->ContentAmount != context.Int("cardFrameAdd"))
    return context.Refuse(Status::NotMatchCondition);
  if (Owned(context.Player, {ContentType::CardFrame}) + row->ContentAmount > CardFrameLimitCount())
    return context.Refuse(Status::OverMaxCardFrame);
  UserExchangeResultModel answer;
  answer.ExchangeShopId = row->ExchangeShopId;
  if (const int fault = Buy(context, *row, 1, answer); fault != Status::Success) return context.Refuse(fault);
  Give(context, ContentOf(*row), answer);
  return answer;
}

}  // namespace

void AddExchangeEndpoints(Endpoints& endpoints) {
  endpoints["exchange/getUserData"] = Answers<GetUserData>();
  endpoints["exchange/exchange"] = Answers<Exchange>();
  endpoints["exchange/addCardFrame"] = Answers<AddCardFrame>();
}
