#include "game/collection/show/card_frame_add_popup.h"

#include "game/collection/exchange_manager.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/master/consts.h"
#include "game/player/contents.h"
#include "game/player/user_manager.h"

namespace {

constexpr int CardFrameShop = 3000001;

}  // namespace

std::string CardFrameText(const ExchangeShopProductModel& product) {
  return Format("星晶を{0}個使用し\nカード所持枠を{1}個増やします", product.MedalCount, product.ContentAmount);
}

void CardFrameAddPopup::Fill(const ExchangeShopProductModel* product) {
  const std::int64_t gems = App::Get<UserManager>().GetUser().TotalGem(), held = Owned(RoomForCards);
  _gemsLeft = gems - product->MedalCount;
  _room = CardFrameLimitCount() - int(held);
  description.Set(CardFrameText(*product));
  gemCount.Set(ToCurrencyString(gems));
  cardFrameCountChange.Set(Format("{0} → {1}", held, held + product->ContentAmount));
  cardFrameWarning.Set(Format("あと{0}個拡張できます", std::max(_room, 0)));
  decisionButton.OnClick([this] { return Decide(); });
}

Task<> CardFrameAddPopup::Decide() {
  if (_room < 1) co_return co_await Tell("カード所持枠上限", "カード所持枠が上限に達しています。", "OK");
  if (_gemsLeft < 0) co_return co_await Tell("星晶不足", "星晶が足りません。", "OK");
  Reply(true);
}

const ExchangeShopProductModel* CardFrameProduct() {
  for (const ExchangeShopProductModel& product : ExchangeShopProductMap.Find(CardFrameShop)) {
    if (product.ContentType == ContentType::CardFrame) return &product;
  }
  return nullptr;
}

bool IsCardBoxFull() {
  const auto& cards = App::Get<UserManager>().GetUser().Characters;
  return cards && std::int64_t(cards->size()) >= Owned(RoomForCards);
}

Task<bool> OfferCardFrames() {
  if (CardFrameLimitCount() <= Owned(RoomForCards)) {
    co_await Tell("カード所持枠上限",
                  "カード所持枠が上限に達しています。\nポイント変換かスキル強化で、カードを減らせます。", "OK");
    co_return false;
  }
  const ExchangeShopProductModel* product = CardFrameProduct();
  if (!product || !co_await Open<CardFrameAddPopup>(product)) co_return false;
  if (!co_await Busy(App::Get<ExchangeManager>().AddCardFrame(*product))) co_return false;
  co_await Tell("交換完了", "交換が完了しました。");
  co_return true;
}

extern constexpr PopupSamples CardFrameAddSamples = {
    {"CardFrameAddPopup", [](PopupManager& by) { by.Run(OfferCardFrames()); }, true}};
