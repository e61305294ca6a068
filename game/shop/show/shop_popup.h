// The shop, with a tab for each kind of product.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/count_badge.h"
#include "game/gui/fighter_view.h"
#include "game/gui/page_tab.h"
#include "game/gui/popup_manager.h"
#include "game/master/shop_rows.h"
#include "game/shop/shop_rules.h"

class ShopPopupListCell : public Node {
  PARTS(Image, thumbnail)
  OPTIONAL_PARTS(Image, star)  // of a special offer
  PARTS(Text, name, description, price, limit, closeAt, limitOpen)
  PARTS(Node, soldOut)

 public:
  PARTS(OrbelButton, detailButton, purchaseButton)
  void Fill(const ShopModel& shop, const Buyer& buyer);
};

// A special offer, as wide as two others.
class ShopPopupSpecialCell : public ShopPopupListCell {};

// A row of products.
class ShopPopupRow : public Node {
 public:
  OPTIONAL_PARTS(ShopPopupSpecialCell, special)
  PARTS(Many<ShopPopupListCell>, products)
};

class ShopPopupTab : public PageTab {
 public:
  PARTS(CountBadge, badge)  // shown while the tab has new products
};

class ShopPopup : public PopupWindowBase {
  PARTS(FighterView, seller)
  PARTS(Text, speech, gems, message)
  PARTS(Many<ShopPopupTab>, tabs)
  PARTS(List, list)
  PARTS(OrbelButton, openExchangeShopButton, historyButton, termButton)
  void Created() override;
  void ShowRecord() override;

 public:
  using Type = ShopModel::DisplayTypes;
  // Does not open when the history cannot be loaded.
  Task<bool> Fill(Type type);

 private:
  void ShowTab(Type type);
  void ShowProducts(Reader from);
  Task<> Buy(const ShopModel* shop);
  Task<> LookAgain();
  Type _type = Type::Gem;
  int _hour = 0;  // the hour in which the history was loaded
  TaskSlot _looking;
  std::vector<int> _new;  // new products on tabs that were not opened yet
};

// Opens the shop unless it is closed for maintenance.
Task<> OpenShop(ShopModel::DisplayTypes type = ShopModel::DisplayTypes::Gem);
// Finishes an interrupted purchase and tells the player.
Task<> FinishPendingPurchase();
