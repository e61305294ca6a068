#include "game/gui/payment_popup.h"

#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"

void PaymentPopup::Fill(std::string productName, int yen) {
  Options.TapCloses = false;
  product.Set(std::move(productName));
  price.Set("¥" + ToCurrencyString(yen));
  payButton.OnClick([this] { Reply(Choice::Pay); });
  askButton.OnClick([this] { Reply(Choice::AskFamily); });
}

extern constexpr PopupSamples PaymentSamples = {
    {"PaymentPopup", [](PopupManager& by) { by.Run(by.Open<PaymentPopup>("星祭りの大袋", 4900)); }}};
