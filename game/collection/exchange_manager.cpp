#include "game/collection/exchange_manager.h"

#include <algorithm>

#include "game/collection/exchange_errors.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/net/api_client.h"
#include "game/player/banner_manager.h"
#include "game/player/item_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

namespace {

constexpr Call<UserResponse> GetUserData{"exchange", "getUserData"};
// NoMerge: this manager updates its shops by itself, without the list in these answers.
constexpr Call<UserExchangeResultModel> Exchanged{"exchange", "exchange", ExchangeErrors, NoMerge},
    CardFrameAdded{"exchange", "addCardFrame", ExchangeErrors, NoMerge};

// Changes the number of medals in all shops that take them.
void Move(std::vector<UserExchangeModel>& shops, int medal, std::int64_t by) {
  for (UserExchangeModel& shop : shops) {
    if (ExchangeShopMap.OrFirst(shop.ShopId).MedalId == medal) shop.Medals += by;
  }
}

}  // namespace

Task<> ExchangeManager::LoadUserData(Caller by) { co_await SendNeeded(GetUserData.From(by)); }

Task<bool> ExchangeManager::LoadUserDataOnDemand() { co_return bool(co_await Send(GetUserData)); }

void ExchangeManager::Merge(const UserResponse& news) {
  if (!news.Exchanges) return;
  _exchanges = *news.Exchanges;
  ShouldBadge = std::ranges::any_of(_exchanges, [](const UserExchangeModel& shop) {
    return std::ranges::any_of(shop.Products, [](const auto& product) { return ::ShouldBadge(RowOf(product)); });
  });
}

void ExchangeManager::Reset() {
  _exchanges.clear();
  ShouldBadge = false;
}

Task<std::optional<UserExchangeResultModel>> ExchangeManager::Exchange(int shopId, int productId, std::int64_t units) {
  auto answer = co_await Send(
      Exchanged, {{"exchangeShopId", shopId}, {"exchangeShopProductId", productId}, {"exchangeUnit", units}});
  co_return TakeOver(std::move(answer), productId, units);
}

Task<bool> ExchangeManager::AddCardFrame(ExchangeShopProductModel product) {
  auto answer = co_await Send(CardFrameAdded, {{"exchangeShopId", product.ExchangeShopId},
                                               {"exchangeShopProductId", product.ExchangeShopProductId},
                                               {"gemCount", product.MedalCount},
                                               {"cardFrameAdd", product.ContentAmount}});
  co_return TakeOver(std::move(answer), product.ExchangeShopProductId, 1).has_value();
}

std::optional<UserExchangeResultModel> ExchangeManager::TakeOver(Answer<UserExchangeResultModel> answer, int productId,
                                                                 std::int64_t units) {
  if (!answer) return std::nullopt;
  std::vector<UserExchangeModel> shops = _exchanges;
  for (UserExchangeModel& shop : shops) {
    auto* product = FindBy(shop.Products, &UserExchangeProductModel::ProductId, productId);
    if (!product) continue;
    const ExchangeShopProductModel& row = RowOf(*product);
    Count(*product, units);
    Sort(shop.Products);
    Move(shops, ExchangeShopMap.OrFirst(shop.ShopId).MedalId, -row.MedalCount * units);
    if (row.ContentType == ContentType::Item) Move(shops, row.ContentId, row.ContentAmount * units);
    break;
  }
  answer.Data->Exchanges = std::move(shops);
  UpdateUserData(*answer.Data);
  App::Get<BannerManager>().UpdateBannerStatusPer(TransitionEnums::TransitionTo::Exchange, productId);
  return std::move(answer.Data);
}

std::int64_t MedalsOf(const UserExchangeModel& shop) {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return (info ? InPurse(*info, ExchangeShopMap.OrFirst(shop.ShopId).MedalId) : std::nullopt).value_or(shop.Medals);
}

std::optional<ExchangeRefusal> ValidateBeforeExchangeRequest(int shopId, int productId) {
  const auto& shops = App::Get<ExchangeManager>().GetUserExchangeModels();
  const auto* shop = FindBy(shops, &UserExchangeModel::ShopId, shopId);
  const auto* product = shop ? FindBy(shop->Products, &UserExchangeProductModel::ProductId, productId) : nullptr;
  if (!product) return ExchangeRefusal{"入力エラー", "データ不整合が起こってます。\n再起動し、お試しください。"};
  if (MedalsOf(*shop) < RowOf(*product).MedalCount)
    return ExchangeRefusal{"アイテム不足", "交換に必要なアイテムが不足しています。"};
  if (!CanYouExchange(*product)) return ExchangeRefusal{"交換上限", "交換上限を超えてます。"};
  const std::string& closeAt = ExchangeShopMap.OrFirst(shopId).CloseAt;
  if (!closeAt.empty() && !IsWithinDuration("", closeAt))
    return ExchangeRefusal{"交換期限切れ", "交換可能期限が過ぎています。"};
  return std::nullopt;
}
