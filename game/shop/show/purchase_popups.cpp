#include "game/shop/show/purchase_popups.h"

#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/rewards/show/present_popups.h"
#include "game/shop/shop_manager.h"

namespace {
constexpr int LettersBesidePicture = 18;
}

void ShopProductDetailPopup::Fill(const ShopModel* shop) {
  thumbnail.Load(shop->ThumbnailFileName);
  name.Set(shop->ShopName);
  description.Set(InLines(shop->ShopDescription, LettersBesidePicture));
  Contents contents;
  for (const ShopGroupModel& row : ShopGroupMap.Find(shop->ShopGroupId)) contents.push_back(ContentOf(row));
  list.Show(std::move(contents),
            [](PresentReceiveCell& cell, const ContentContextModel& content) { cell.Fill(content); });
}

void ShopPurchaseConfirmPopup::Fill(const ShopModel* shop) {
  thumbnail.Load(shop->ThumbnailFileName);
  name.Set(shop->ShopName);
  description.Set(InLines(shop->ShopDescription, LettersBesidePicture));
  price.Set(PurchaseTypeOf(*shop) == PurchaseTypes::Cash ? "価格　" + PriceOf(*shop) : PriceOf(*shop));
  purchaseButton.OnClick([this] { Reply(true); });
}

void ShopAgeConfirmPopup::Created() {
  using enum ShopEnums::PurchaseAgeLimitType;
  Options.KeepsDisplay = true;
  less16AgeButton.OnClick([this] { return Choose(SMALL); });
  age16To19Button.OnClick([this] { return Choose(MEDIUM); });
  over20AgeButton.OnClick([this] { return Choose(UNLIMITED); });
}

Task<> ShopAgeConfirmPopup::Choose(ShopEnums::PurchaseAgeLimitType type) {
  if (!co_await Ask("年齢確認", Format("あなたの年齢は\n{0}\nでよろしいですか？", BracketOf(type).Name))) co_return;
  Reply(co_await Busy(App::Get<ShopManager>().UpdateAgeLimit(type)));
}

extern constexpr PopupSamples PurchaseSamples = {
    {"ShopProductDetailPopup", [](PopupManager& by) { by.Run(by.Open<ShopProductDetailPopup>(&ShopMap.OrFirst(5))); },
     true},
    {"ShopPurchaseConfirmPopup",
     [](PopupManager& by) { by.Run(by.Open<ShopPurchaseConfirmPopup>(&ShopMap.OrFirst(4))); }, true},
    PlayerSample<ShopAgeConfirmPopup>};
