#include "game/gacha/show/gacha_reveal_popup.h"

void GachaRevealPopup::Fill(std::vector<int> cardIds) {
  cards.Prepare(cardIds);
  cards.Hide();
  _cardIds = std::move(cardIds);
}

Task<> GachaRevealPopup::Reveal() {
  co_await cards.Play(_cardIds);
  Close();
}
