// More room for cards, for gems.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/master/shop_rows.h"

class CardFrameAddPopup : public PopupWindowBase {
  PARTS(Text, description, gemCount, cardFrameCountChange, cardFrameWarning)
  PARTS(OrbelButton, decisionButton)

 public:
  using Answer = bool;  // true: the player wants it
  void Fill(const ExchangeShopProductModel* product);

 private:
  Task<> Decide();
  std::int64_t _gemsLeft = 0;
  int _room = 0;  // by which the box may still grow
};

std::string CardFrameText(const ExchangeShopProductModel& product);  // its price and what it adds
// The product of the exchange shops that makes room; null where there is none.
const ExchangeShopProductModel* CardFrameProduct();
bool IsCardBoxFull();
// Asks the player, and exchanges the product. True when there is more room now.
Task<bool> OfferCardFrames();
