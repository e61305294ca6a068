// Shows cards as after a draw, over any screen.
#pragma once
#include "game/gacha/show/card_reveal_view.h"
#include "game/gui/popup_manager.h"

class GachaRevealPopup : public PopupWindowBase {
  PARTS(GachaDrawPerformanceCardView, cards)

 public:
  void Fill(std::vector<int> cardIds);
  void Dismiss() override { cards.Skip(); }
  void Confirm() override { cards.Next(); }

 private:
  void Created() override { Options.AnimatesOpening = Options.AnimatesClosing = false; }
  void OnOpen() override { Run(Reveal()); }
  Task<> Reveal();
  std::vector<int> _cardIds;
};
