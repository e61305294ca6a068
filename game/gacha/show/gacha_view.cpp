#include "game/gacha/show/gacha_view.h"

#include <algorithm>

#include "game/character/card_make.h"
#include "game/character/card_question.h"
#include "game/character/card_screens.h"
#include "game/collection/show/card_frame_add_popup.h"
#include "game/core/collections.h"
#include "game/core/constants.h"
#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/gacha/gacha_manager.h"
#include "game/gacha/gacha_screen.h"
#include "game/gui/app_review_popup.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/rewarded_ad_popup.h"
#include "game/gui/screen_facts.h"
#include "game/master/picture_addresses.h"
#include "game/player/show/information_popup.h"
#include "game/player/user_manager.h"
#include "game/rewards/show/content_popups.h"
#include "game/shop/show/shop_popup.h"

namespace {

const GachaProductModel* FindProduct(const GachaModel& gacha, int id) {
  return FindBy(gacha.Products, &GachaProductModel::GachaProductId, id);
}

// The drawn cards that the player had never owned, without duplicates.
std::vector<int> NewCards(const std::vector<GachaResultModel>& prizes) {
  std::vector<int> cards;
  for (const GachaResultModel& prize : Distinct(prizes, &GachaResultModel::ContentId)) {
    if (IsCard(prize.ContentType) && prize.IsNew()) cards.push_back(prize.ContentId);
  }
  return cards;
}

bool HasSRPlus(const std::vector<GachaResultModel>& prizes) {
  return std::ranges::any_of(prizes, [](const GachaResultModel& prize) {
    return prize.ContentType == ContentType::Card &&
           CharacterCardMap.OrFirst(prize.ContentId).Rarity == CharacterEnums::Rarity::SRPlus;
  });
}

int CardsWithoutRoom(const GachaPlayResponse& draw) {
  const auto isCard = [](const GachaResultModel& prize) { return IsCard(prize.ContentType); };
  return int(std::ranges::count_if(draw.Prizes, isCard)) - (draw.Characters ? int(draw.Characters->Added.size()) : 0);
}

void SortProducts(GachaModel& gacha) {
  std::ranges::stable_sort(gacha.Products, {}, &GachaProductModel::GachaProductId);
}

}  // namespace

int UpdateAfterDraw(std::vector<GachaModel>& gachas, int gachaId, int productId, const std::optional<GachaModel>& now) {
  const auto held = std::ranges::find(gachas, gachaId, &GachaModel::GachaId);
  if (held == gachas.end()) return -1;
  if (!now) return gachas.erase(held), -1;
  const GachaProductModel* drawn = FindProduct(*held, productId);
  const bool hadSteps = drawn && drawn->StepId.value_or(-1) >= 0;
  *held = *now;
  SortProducts(*held);
  if (FindProduct(*held, productId)) return productId;
  const auto next = std::ranges::find_if(held->Products, [](const auto& one) { return one.StepId.value_or(-1) >= 0; });
  return hadSteps && next != held->Products.end() ? next->GachaProductId : -1;
}

// ---- rows

void GachaRateRow::Fill(const GachaRateModel& rate) {
  rarity.Load(RarityAddress(rate.Rarity));
  gauge.SetValue(float(rate.Rate), 6000);
  rateText.Set(Format("{0:0.0}%", double(rate.Rate) / 100));
}

void GachaHoldingRow::Fill(int itemId, std::string_view name, std::int64_t count) {
  image.Load(ContentPicture(ContentType::Item, itemId == ItemConst::PaidGemId ? ItemConst::FreeGemId : itemId));
  nameText.Set(std::string(name));
  countText.Set(ToCurrencyString(count));
}

// ---- the screen

void GachaView::Created() {
  gachaListView.Chosen.Listen(this, [this](int gachaId) {
    _gachaId = gachaId;
    UpdateView();
  });
  contentListView.CardTapped.Listen(this, [this](int card) { ShowCardDetail(card); });
  cardDetailButton.OnClick([this] {
    const GachaModel* gacha = Chosen();
    if (!gacha || gacha->DisplayCardGroup.empty()) return;
    const int inView = contentListView.CardInView();
    ShowCardDetail(inView ? inView : gacha->DisplayCardGroup.front());
  });
  rateButton.OnClick([this] { return Open<InformationPopup>("ガチャ", Format("provisionRate/{0}", _gachaId)); });
  gachaResultView.backButton.OnClick([this] { return CloseResult(); });
}

void GachaView::ShowRecord() {
  ShowHoldings();
  // The list changes at midnight. Products can change after the player has bought gems.
  const std::int64_t before = std::exchange(_paidGems, Owned(ItemConst::PaidGemId));
  if (_day.IsOver() || _paidGems > before) Run(LoadList());
}

Task<> GachaView::Initialize() {
  _gachaId = Given(SceneNames::Gacha).Gacha;
  co_await LoadList();
}

Task<> GachaView::LoadList() {
  _paidGems = Owned(ItemConst::PaidGemId);
  const auto answer = co_await App::Get<GachaManager>().GetPlayableList();
  if (answer) _gachas = answer->PlayableList;
  std::ranges::for_each(_gachas, SortProducts);
  UpdateView();
}

// Marks the chosen gacha as seen, also the one that is open at the start.
void GachaView::ReadShown() {
  const auto shown = std::ranges::find(_gachas, _gachaId, &GachaModel::GachaId);
  if (shown == _gachas.end() || !std::exchange(shown->IsNew, false)) return;
  App::Get<GachaManager>().Run(App::Get<GachaManager>().ReadUnread(_gachaId));
}

const GachaModel* GachaView::Chosen() const { return FindBy(_gachas, &GachaModel::GachaId, _gachaId); }

void GachaView::UpdateView() {
  noGacha.Show(_gachas.empty());
  details.Show(!_gachas.empty());
  if (!Chosen() && !_gachas.empty()) _gachaId = _gachas.front().GachaId;
  ReadShown();
  gachaListView.SetList(_gachas, _gachaId);
  if (const GachaModel* gacha = Chosen()) ShowDetails(*gacha);
}

void GachaView::ShowDetails(const GachaModel& gacha) {
  gachaName.Set(gacha.Name);
  description.Set(gacha.Detail);
  term.Show(!gacha.CloseDate.empty());
  term.Set(ConvertToDisplayDateTime(gacha.CloseDate) + "まで");
  rateButton.Show(gacha.ProbabilityDisplay != 0);
  cardDetailButton.Show(!gacha.DisplayCardGroup.empty());
  for (Node* old : std::vector(rates.Children())) old->Destroy();
  for (const GachaRateModel& rate : gacha.Rates) rates.Add<GachaRateRow>().Fill(rate);
  contentListView.Setup(gacha);
  ShowHoldings();
  ShowProducts(gacha);
}

// Lists what the player has of each item that this gacha costs.
void GachaView::ShowHoldings() {
  const GachaModel* gacha = Chosen();
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (!gacha || !user.Info) return;
  for (Node* old : std::vector(holdings.Children())) old->Destroy();
  const auto& products = gacha->Products;
  if (std::ranges::any_of(products, &GachaProductModel::TakesGems))
    holdings.Add<GachaHoldingRow>().Fill(ItemConst::PaidGemId, "星晶（有償）", user.PaidGem());
  if (FindBy(products, &GachaProductModel::ResourceId, ItemConst::FreeGemId))
    holdings.Add<GachaHoldingRow>().Fill(ItemConst::FreeGemId, "星晶（無償）", user.FreeGem());
  for (const GachaProductModel& product : Distinct(products, &GachaProductModel::ResourceId)) {
    if (!product.TakesTicket()) continue;
    holdings.Add<GachaHoldingRow>().Fill(product.ResourceId, ItemMap.OrFirst(product.ResourceId).ItemName,
                                         Owned(product.ResourceId));
  }
  holdings.Show(!holdings.Children().empty());
}

// A draw of one card is only shown when it is the first product.
void GachaView::ShowProducts(const GachaModel& gacha) {
  for (Node* old : std::vector(products.Children())) old->Destroy();
  for (const GachaProductModel& product : gacha.Products) {
    const bool isFirst = &product == &gacha.Products.front();
    if (!isFirst && product.Amount == 1) break;
    auto& button = products.Add<GachaProductButton>(Format("draw{0}", product.Amount));
    const bool isGold = product.Amount > 1 || gacha.Products.size() == 1;
    button.Style(isGold ? "gacha first" : product.ResourceId == ItemConst::PaidGemId ? "gacha paid" : "gacha plain");
    if (gacha.GachaId == GachaConst::TutorialGachaId) button.Set("mark", "160");
    button.SetView(product);
    button.OnClick([this, product, gachaId = gacha.GachaId] { return OnClickProduct(gachaId, product); });
  }
}

void GachaView::ShowCardDetail(int cardId) {
  const UserCharacterModel card = CreateByCatalog(CharacterCardMap.OrFirst(cardId));
  Go(SceneNames::CharacterDetail({.Card = std::make_shared<UserCharacterModel>(card)}));
}

bool GachaView::BackScene() {
  if (performanceView.IsShown()) return performanceView.Skip(), true;
  if (!gachaResultView.IsShown()) return false;
  Run(CloseResult());
  return true;
}

// The last draw of a gacha leaves another one behind the result. It is drawn before the result goes.
Task<> GachaView::CloseResult() {
  if (!uiRoot.IsShown()) co_await ShowWhole(uiRoot);
  gachaResultView.Hide();
  _isDrawing = false;
  UpdateHeader();
}

// ---- drawing

// Gets the gacha's id, since the chosen one may change at midnight.
Task<> GachaView::OnClickProduct(int gachaId, GachaProductModel product) {
  _productId = product.GachaProductId;
  const auto way = co_await Open<GachaPlayConfirmPopup>(gachaId, product);
  if (!way) co_return;
  switch (*way) {
    case GachaWay::Draw:
      if (product.Ad == 1 && !co_await ShowAdMove())
        co_return co_await Tell("動画広告エラー", "動画広告が再生できませんでした");
      co_return co_await Play(gachaId, product);
    case GachaWay::Shop:
      co_return co_await OpenShop();
    case GachaWay::SellCards:
      co_return Go(SceneNames::CharacterList({.Mode = CharacterEnums::Modes::ExchangePoint}));
    case GachaWay::MoreFrames:
      co_await OfferCardFrames();
  }
}

Task<> GachaView::Play(int gachaId, GachaProductModel product) {
  const auto answer = co_await Busy(App::Get<GachaManager>().Play(gachaId, product.GachaProductId));
  // The gacha has closed, or its last draw was used on another device: the list is outdated.
  if (answer.Status == Status::GACHA_EXPIRED || answer.Status == Status::GACHA_FAILED_CONVERT_CONTEXT)
    co_return co_await CloseResult(), co_await Busy(LoadList());
  if (!answer) co_return;
  _productId = UpdateAfterDraw(_gachas, gachaId, product.GachaProductId, answer->Gacha);
  co_await TellResult(*answer, product);
}

Task<> GachaView::TellResult(GachaPlayResponse draw, GachaProductModel drawn) {
  _isDrawing = true;
  co_await performanceView.Play(NewCards(draw.Prizes), [this, &draw] {
    gachaResultView.Hide();
    uiRoot.Hide();
    UpdateHeader();
    gachaResultView.Prepare(draw);
  });
  UpdateHeader();  // starts the screen's music again
  co_await gachaResultView.Ready();
  const GachaModel* gacha = Chosen();
  const GachaProductModel* again = gacha ? FindProduct(*gacha, _productId) : nullptr;
  const std::optional<GachaProductModel> offered = again && !again->IsUsedUp() ? std::optional(*again) : std::nullopt;
  gachaResultView.UpdateView(draw, drawn, offered);
  gachaResultView.productButton.OnClick(
      [this, offered, gachaId = _gachaId] { return OnClickProduct(gachaId, *offered); });
  gachaResultView.Show();
  performanceView.Hide();
  UpdateView();
  co_await gachaResultView.Dealt();
  if (const int waiting = CardsWithoutRoom(draw); waiting > 0)
    co_await Tell("カード所持数上限",
                  Format("カードがいっぱいです。\n{0}枚はプレゼントボックスに届いています。", waiting));
  if (!draw.BonusPrizes.empty())
    co_await Open<ContentContextsPopup>("ガチャおまけ", "おまけのアイテムを入手しました", draw.BonusPrizes);
  if (App::Get<UserManager>().GetUser().IsFinishedTutorial() && HasSRPlus(draw.Prizes)) AppReviewWindow::Open(0);
}

extern constexpr ScreenFacts GachaScreen{.Name = SceneNames::Gacha,
                                         .Make = &MakeScreen<GachaView>,
                                         .Title = "ガチャ",
                                         .Music = BGM_GACHA,
                                         .KeepsBackground = true};
