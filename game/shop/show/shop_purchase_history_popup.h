// The history of the player's gems.
#pragma once
#include "game/gui/pages.h"
#include "game/gui/popup_manager.h"
#include "game/shop/shop_responses.h"

class ShopPurchaseHistoryCell : public Node {
  PARTS(Text, date, reason, paidGems, freeGems)

 public:
  void Fill(const UserGemTransaction& entry);
};

class ShopPurchaseHistoryPopup : public PopupWindowBase {
  PARTS(Text, paidGems, freeGems, message)
  PARTS(List, list)
  void Created() override;
  void OnOpen() override;

  Pages<UserGemTransaction> _entries{*this, list, message, "星晶の履歴はありません"};
};

std::string ConvertReasonBy(std::string_view reason);
