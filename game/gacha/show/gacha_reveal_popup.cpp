#include "game/gacha/show/gacha_reveal_popup.h"

#include "game/gui/popup_samples.h"

void GachaRevealPopup::Fill(std::vector<int> cardIds) {
  cards.Prepare(cardIds);
  cards.Hide();
  _cardIds = std::move(cardIds);
}

Task<> GachaRevealPopup::Reveal() {
  co_await cards.Play(_cardIds);
  Close();
}

extern constexpr PopupSamples GachaRevealSamples = {
    {"GachaRevealPopup",
     [](PopupManager& by) { by.Run(by.Open<GachaRevealPopup>(std::vector<int>{10725, 10714, 10112})); }, true}};
