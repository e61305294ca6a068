#include "game/collection/show/exchange_shop_popup.h"

#include <algorithm>

#include "game/collection/show/card_frame_add_popup.h"
#include "game/collection/show/exchange_popups.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/enum_texts.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/icons/item_popups.h"
#include "game/master/card_rows.h"
#include "game/master/picture_addresses.h"
#include "game/master/player_rows.h"
#include "game/player/user_manager.h"
#include "game/rewards/show/content_popups.h"

namespace {

constexpr std::size_t Columns = 4;

struct Board {
  bool HasGreat = false;
  std::vector<UserExchangeProductModel> Wares;
};

const ExchangeShopModel& RowOf(const UserExchangeModel& shop) { return ExchangeShopMap.OrFirst(shop.ShopId); }
std::string MedalPicture(int shopId) {
  return ContentPicture(ContentType::Item, ExchangeShopMap.OrFirst(shopId).MedalId);
}

// Four products a board. A card at the start of the list takes two places, as long as it is available.
std::vector<Board> Boards(const std::vector<UserExchangeProductModel>& products) {
  std::vector<Board> boards;
  for (const UserExchangeProductModel& product : products) {
    const std::size_t room = !boards.empty() && boards.back().HasGreat ? Columns - 1 : Columns;
    if (boards.empty())
      boards.push_back({.HasGreat = IsCard(RowOf(product).ContentType) && CanYouExchange(product)});
    else if (boards.back().Wares.size() == room)
      boards.emplace_back();
    boards.back().Wares.push_back(product);
  }
  return boards;
}

std::string DescriptionOf(const ExchangeShopProductModel& row) {
  if (IsCardFrameAddProduct(row)) return CardFrameText(row);
  return DefineSecondLineFrom(row.ContentType, row.ContentId);
}

}  // namespace

// ---- a shop

void ExchangeShopGroupTabItem::Fill(const UserExchangeModel& shop, bool isChosen) {
  const ExchangeShopModel& row = RowOf(shop);
  icon.Load(MedalPicture(shop.ShopId));
  title.Set(row.ExchangeShopName);
  title.Set("color", isChosen ? "#2a2450" : "#ffffff");
  until.Show(!row.CloseAt.empty());
  until.Set(ConvertToDisplayDateTime(row.CloseAt).substr(0, 10) + "まで");
  until.Set("color", isChosen ? "#7a6d86" : "#ffe9a0");
  const bool isNew = std::ranges::any_of(shop.Products, [](const auto& one) { return ShouldBadge(RowOf(one)); });
  badge.Say("N", isNew && !isChosen);
  button.Set("face", isChosen ? "exchange/shop/on" : "exchange/shop/off");
  button.Enable(shop.CanTransit != 0);
}

// ---- a product

void ExchangeShopElementItem::Fill(const UserExchangeProductModel& product) {
  const ExchangeShopProductModel& row = RowOf(product);
  const ContentContextModel content = ContentOf(row);
  const bool isCard = IsCard(row.ContentType), isRoom = IsCardFrameAddProduct(row);
  const bool isOpen = CanYouExchange(product);
  contentIcon.Show(isCard);
  picture.Show(!isCard);
  if (isCard)
    contentIcon.Fill(content);
  else
    picture.Fill(content);
  picture.ExplainsItself(!isRoom);
  amount.Show(row.ContentAmount > 1);
  amount.Set("×" + ToCurrencyString(row.ContentAmount));
  itemName.Set(isRoom ? "カード所持枠の拡張" : DefineShortNameFrom(row.ContentType, row.ContentId));
  description.Set(DescriptionOf(row));
  const int left = GetExchangeableCount(product);
  moreToGo.Show(isOpen && left > 0);
  moreToGo.Set(Format("あと{0}個", left));
  badge.Say("N", isOpen && ShouldBadge(row));
  detailButton.Show(!isRoom);
  detailButton.Enable(isOpen);
  exchangeButton.SetIcon(MedalPicture(row.ExchangeShopId));
  exchangeButton.SetText(ToCurrencyString(row.MedalCount));
  exchangeButton.Set("font", row.MedalCount < 100000 ? "23" : "19");
  exchangeButton.Enable(isOpen);
  mask.Show(!isOpen);
}

void ExchangeShopGreatItem::Fill(const UserExchangeProductModel& product) {
  ExchangeShopElementItem::Fill(product);
  exchangeButton.Set("font", "28");
  card.SetCharacter(CardIn(ContentOf(RowOf(product))));
  const CharacterCardModel& row = card.UserCharacter()->CharacterCardMaster();
  card.LoadIconImage(GetCharacterCardAddress(row.CharacterAppearanceId, row.Rarity));
}

// ---- the shops

void ExchangeShopPopup::Created() {
  Options.KeepsDisplay = true;
  shopButton.OnClick([] { TransitTo(TransitionEnums::TransitionTo::Shop, 0); });
  transitionButton.OnClick([this] {
    const ExchangeShopModel& shop = ExchangeShopMap.OrFirst(_shopId);
    TransitTo(shop.Transition, shop.TransitionId);
  });
}

void ExchangeShopPopup::ShowRecord() { ShowShop(Reader::Keep); }

Task<bool> ExchangeShopPopup::Fill(int shopId) {
  if (!co_await Busy(App::Get<ExchangeManager>().LoadUserDataOnDemand())) co_return false;
  _shopId = shopId;
  ShowShop(Reader::Top);
  co_return true;
}

// There are more shops than fit. They have their places after the first frame.
Task<> ExchangeShopPopup::ShowTab() {
  co_await Frames(1);
  const auto& shops = App::Get<ExchangeManager>().GetUserExchangeModels();
  const auto shown = std::ranges::find(shops, _shopId, &UserExchangeModel::ShopId);
  exchangeShopGroupTabView.ShowRow(std::size_t(shown - shops.begin()));
}

void ExchangeShopPopup::ShowShop(Reader from) {
  const auto& shops = App::Get<ExchangeManager>().GetUserExchangeModels();
  const auto* shop = FindBy(shops, &UserExchangeModel::ShopId, _shopId);
  if (!shop && !shops.empty()) shop = &shops.front();
  const UserExchangeModel shown = shop ? *shop : UserExchangeModel();
  _shopId = shown.ShopId;
  exchangeShopGroupTabView.Show(shops,
                                [this](ExchangeShopGroupTabItem& item, const UserExchangeModel& one) {
                                  item.Fill(one, one.ShopId == _shopId);
                                  item.button.OnClick([this, id = one.ShopId] {
                                    _shopId = id;
                                    ShowShop(Reader::Top);
                                    Run(ShowTab());
                                  });
                                },
                                {.From = exchangeShopGroupTabView.Count() > 0 ? Reader::Keep : Reader::Top});
  const ExchangeShopModel& row = RowOf(shown);
  medalIcon.Load(MedalPicture(shown.ShopId));
  medalName.Set("所持" + DefineNameFrom(ContentType::Item, row.MedalId));
  medals.Set(ToCurrencyString(MedalsOf(shown)));
  const std::string note = ResetNote(shown.ShopId);
  resetTime.Show(!note.empty());
  resetTime.Set(note);
  if (from == Reader::Top) {
    host.Load(row.Host);
    host.Play("wait");
    hostWords.Set(row.HostWords);
  }
  ShowProducts(shown, from);
}

void ExchangeShopPopup::ShowProducts(const UserExchangeModel& shop, Reader from) {
  std::vector<UserExchangeProductModel> products;
  std::ranges::copy_if(shop.Products, std::back_inserter(products),
                       [](const auto& product) { return product.ShouldDisplay == 1; });
  warning.Show(products.empty());
  const auto transition = RowOf(shop).Transition;
  transitionButton.Show(!products.empty() && int(transition) > 0);
  transitionButton.SetText(std::string(ToTransitionString(transition)));
  exchangeShopElementView.Show(
      Boards(products),
      [this](ExchangeShopRow& board, const Board& shown) {
        const auto fill = [this](auto& item, const UserExchangeProductModel& product) {
          item.Fill(product);
          item.detailButton.OnClick([ware = ContentOf(RowOf(product))] { return Open<ItemDetailSmallPopup>(ware); });
          item.exchangeButton.OnClick([this, id = product.ProductId] { return Exchange(id); });
        };
        const auto& [hasGreat, wares] = shown;
        std::size_t next = hasGreat;
        if (hasGreat) fill(board.great, wares.front());
        for (ExchangeShopElementItem& item : board.items) {
          item.Show(next < wares.size());
          if (next < wares.size()) fill(item, wares[next]);
          ++next;
        }
      },
      {.From = from,
       .Layout = [](const Board& board) { return board.HasGreat ? "ExchangeShopGreatRow" : "ExchangeShopRow"; }});
}

Task<> ExchangeShopPopup::Exchange(int productId) {
  const int shopId = _shopId;
  if (const auto refusal = ValidateBeforeExchangeRequest(shopId, productId))
    co_return co_await Tell(refusal->Title, refusal->Message);
  const ExchangeShopProductModel& row = ExchangeShopProductListMap.OrFirst(productId);
  if (IsCardFrameAddProduct(row)) {
    co_await OfferCardFrames();
    co_return;
  }
  const auto units = co_await Open<ExchangeShopConfirmPopup>(shopId, productId);
  if (!units) co_return;
  const auto result = co_await Busy(App::Get<ExchangeManager>().Exchange(shopId, productId, *units));
  if (!result) {  // the held list of products is out of date
    if (co_await Busy(App::Get<ExchangeManager>().LoadUserDataOnDemand())) ShowShop(Reader::Keep);
    co_return;
  }
  if (!result->PresentedContexts.empty()) {
    co_await Open<ExchangeShopResultPopup>("交換完了", "交換が完了しました。", result->PresentedContexts);
    co_return;
  }
  ContentContextModel wares = ContentOf(row);
  wares.Amount = int(wares.Amount * *units);
  co_await Open<ContentContextsPopup>("交換完了", "交換が完了しました。", Contents{wares});
}

Task<> OpenExchangeShop(int shopId) { co_await Open<ExchangeShopPopup>(shopId); }
