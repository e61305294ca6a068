#include "game/collection/show/exchange_popups.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/master/picture_addresses.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/sample_data.h"

namespace {

// The largest number that the player can pay for and the shop still has; at least 1.
std::int64_t MostUnits(std::int64_t medals, int price, int left) {
  std::int64_t most = price > 0 ? medals / price : std::max(left, 1);
  if (left >= 0) most = std::min<std::int64_t>(most, left);
  return std::max<std::int64_t>(most, 1);
}

}  // namespace

void ExchangeShopConfirmPopup::Created() {
  addButton.OnClick([this] { Choose(_units + 1); });
  removeButton.OnClick([this] { Choose(_units - 1); });
  maxButton.OnClick([this] { Choose(_most); });
  minButton.OnClick([this] { Choose(1); });
  ok.OnClick([this] { Reply(_units); });
}

void ExchangeShopConfirmPopup::Fill(int shopId, int productId) {
  const auto& shops = App::Get<ExchangeManager>().GetUserExchangeModels();
  const auto* shop = FindBy(shops, &UserExchangeModel::ShopId, shopId);
  const auto* product = shop ? FindBy(shop->Products, &UserExchangeProductModel::ProductId, productId) : nullptr;
  if (!product) return;
  const ExchangeShopProductModel& row = RowOf(*product);
  const int medal = ExchangeShopMap.OrFirst(shopId).MedalId;
  const std::string medalName = DefineNameFrom(ContentType::Item, medal);
  contentIcon.Fill(ContentOf(row), row.ContentAmount > 1);
  itemName.Set(DefineNameFrom(row.ContentType, row.ContentId));
  description.Set(Format("{0}を消費して\nアイテムを交換しますか？", medalName));
  warning.Show(medal == ItemConst::FreeGemId);
  warning.Set(Format("※{0}は無償分から消費されます。", medalName));
  currentHave.Set(Format("(現在の所持数: {0})", ToCurrencyString(Owned(ContentOf(row)))));
  haveItem.Load(ContentPicture(ContentType::Item, medal));
  spendItem.Load(ContentPicture(ContentType::Item, medal));
  _medals = MedalsOf(*shop);
  _price = row.MedalCount;
  _most = MostUnits(_medals, _price, GetExchangeableCount(*product));
  Choose(1);
}

void ExchangeShopConfirmPopup::Choose(std::int64_t units) {
  _units = std::clamp<std::int64_t>(units, 1, _most);
  exchangeUnit.Set(ToCurrencyString(_units));
  spend.Set(ToCurrencyString(_units * _price));
  have.Set(Format("{0} → {1}", ToCurrencyString(_medals), ToCurrencyString(_medals - _units * _price)));
  addButton.Enable(_units < _most), maxButton.Enable(_units < _most);
  removeButton.Enable(_units > 1), minButton.Enable(_units > 1);
}

extern constexpr PopupSamples ExchangeSamples = {
    PlayerSample<ExchangeShopConfirmPopup, 8, 801>,
    {"ExchangeShopResultPopup",
     [](PopupManager& by) {
       by.Run(by.Open<ExchangeShopResultPopup>("交換完了", "交換が完了しました。", Contents{SampleContents()[1]}));
     },
     true}};
