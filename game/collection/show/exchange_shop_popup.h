// The exchange shops: their names, and what the chosen one has to give for its medals.
#pragma once
#include "engine/ui/list.h"
#include "game/collection/exchange_manager.h"
#include "game/gui/count_badge.h"
#include "game/gui/fighter_view.h"
#include "game/gui/page_tab.h"
#include "game/gui/popup_manager.h"
#include "game/icons/contentable_icon.h"

class ExchangeShopGroupTabItem : public Node {
  PARTS(Image, icon)
  PARTS(Text, title, until)
  PARTS(CountBadge, badge)

 public:
  PARTS(PageTab, button)
  void Fill(const UserExchangeModel& shop, bool isChosen);
};

class ExchangeShopElementItem : public Node {
  OPTIONAL_PARTS(ContentableIcon, contentIcon)  // a card
  OPTIONAL_PARTS(WarePicture, picture)          // or anything else
  PARTS(Text, amount, itemName, description, moreToGo)
  PARTS(CountBadge, badge)
  PARTS(Node, mask)

 public:
  PARTS(OrbelButton, detailButton, exchangeButton)
  void Fill(const UserExchangeProductModel& product);
};

// A large card that behaves as an icon.
class WholeCard : public CharacterIcon {};

// The first card of a shop, as wide as two other products.
class ExchangeShopGreatItem : public ExchangeShopElementItem {
  PARTS(WholeCard, card)

 public:
  void Fill(const UserExchangeProductModel& product);
};

class ExchangeShopRow : public Node {
 public:
  OPTIONAL_PARTS(ExchangeShopGreatItem, great)
  PARTS(Many<ExchangeShopElementItem>, items)
};

class ExchangeShopPopup : public PopupWindowBase {
  PARTS(List, exchangeShopGroupTabView, exchangeShopElementView)
  PARTS(Image, medalIcon)
  PARTS(Text, medalName, medals, resetTime, hostWords, warning)
  PARTS(FighterView, host)
  PARTS(OrbelButton, shopButton, transitionButton)
  void Created() override;
  void PopupWillOpen() override { Run(ShowTab()); }

 public:
  // Does not open when the shops cannot be had. Without such a shop it shows the first.
  Task<bool> Fill(int shopId);

 private:
  void ShowRecord() override;
  Task<> ShowTab();
  void ShowShop(Reader from);
  void ShowProducts(const UserExchangeModel& shop, Reader from);
  Task<> Exchange(int productId);
  int _shopId = -1;
};

inline constexpr int StarShop = 4000001;  // it takes what cards turn into

// -1: the first shop.
Task<> OpenExchangeShop(int shopId = -1);
