// The gacha screen: the list of open gachas, the cards and rates of the chosen one, and its products.
#pragma once
#include "engine/ui/gauge.h"
#include "game/core/calendar.h"
#include "game/gacha/show/draw_performance_view.h"
#include "game/gacha/show/gacha_list_view.h"
#include "game/gacha/show/gacha_pages.h"
#include "game/gacha/show/gacha_play_confirm_popup.h"
#include "game/gacha/show/gacha_result_view.h"
#include "game/gui/scene_view.h"

// A rarity and its probability.
class GachaRateRow : public Node {
  PARTS(Image, rarity)
  PARTS(Gauge, gauge)
  PARTS(Text, rateText)

 public:
  void Fill(const GachaRateModel& rate);
};

// How much the player has of an item that a draw costs.
class GachaHoldingRow : public Node {
  PARTS(Image, image)
  PARTS(Text, nameText, countText)

 public:
  void Fill(int itemId, std::string_view name, std::int64_t count);
};

class GachaView : public BaseSceneView {
  PARTS(Node, uiRoot, details, rates, holdings, products, noGacha)
  PARTS(GachaListView, gachaListView)
  PARTS(GachaContentListView, contentListView)
  PARTS(Text, gachaName, description, term)
  PARTS(OrbelButton, rateButton, cardDetailButton)
  PARTS(GachaResultView, gachaResultView)
  PARTS(GachaDrawPerformanceView, performanceView)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  bool ShowsHeader() const override { return !_isDrawing; }

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  Task<> LoadList();
  const GachaModel* Chosen() const;
  void ReadShown();
  void UpdateView();
  void ShowDetails(const GachaModel& gacha);
  void ShowHoldings();
  void ShowProducts(const GachaModel& gacha);
  void ShowCardDetail(int cardId);
  Task<> OnClickProduct(int gachaId, GachaProductModel product);
  Task<> Play(int gachaId, GachaProductModel product);
  Task<> TellResult(GachaPlayResponse draw, GachaProductModel drawn);
  Task<> CloseResult();

  std::vector<GachaModel> _gachas;
  int _gachaId = 0;
  ShownDay _day;               // the date of the list
  std::int64_t _paidGems = 0;  // when the list was loaded
  int _productId = -1;         // the product that the result offers again; -1: none
  bool _isDrawing = false;     // until the result is closed
};

// Replaces the gacha by its state after the draw, or removes it. Returns the product to offer next; -1: none.
int UpdateAfterDraw(std::vector<GachaModel>& gachas, int gachaId, int productId, const std::optional<GachaModel>& now);
