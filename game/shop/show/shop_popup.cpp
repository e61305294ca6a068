#include "game/shop/show/shop_popup.h"

#include <algorithm>

#include "engine/device/random.h"
#include "game/core/calendar.h"
#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/popup_samples.h"
#include "game/gui/rewarded_ad_popup.h"
#include "game/net/call.h"
#include "game/player/maintenance_utils.h"
#include "game/player/notice_manager.h"
#include "game/player/user_manager.h"
#include "game/rewards/show/content_popups.h"
#include "game/rewards/show/login_bonus_popup.h"
#include "game/shop/shop_manager.h"
#include "game/shop/show/purchase_popups.h"
#include "game/shop/show/shop_purchase_history_popup.h"
#include "game/title/show/account_popups.h"

using Ending = PurchaseResult::Ending;

namespace {

constexpr int Seller = 1171, PaymentServiceAct = 2;
const std::vector<std::string> Greetings = {"いらっしゃい！\nいい顔だねえ、お客さん",
                                            "いらっしゃい！\n見るだけなら、ただだよ",
                                            "いらっしゃい！\n笑い顔、高く買うよ"};

ShopManager& Shop() { return App::Get<ShopManager>(); }

using Board = std::vector<const ShopModel*>;

bool IsSpecial(const ShopModel* shop) { return shop->DisplayBadge > 0; }

// Splits the products into rows: three products, or a special offer and another product.
std::vector<Board> Boards(Board shops) {
  std::vector<Board> boards;
  while (!shops.empty()) {
    Board& board = boards.emplace_back(1, shops.front());
    shops.erase(shops.begin());
    const std::size_t room = IsSpecial(board.front()) ? 2 : 3;
    for (auto next = shops.begin(); next != shops.end() && board.size() < room;) {
      if (IsSpecial(*next)) {
        ++next;
      } else {
        board.push_back(*next);
        next = shops.erase(next);
      }
    }
  }
  return boards;
}

std::string TextOf(IAPManager::FailureReason reason) {
  using enum IAPManager::FailureReason;
  switch (reason) {
    case UserCanceled:
      return "購入をキャンセルしました";
    case LimitedDuration:
      return "購入商品の販売期間が終了しました。";
    case TokenExpired:
      return "認証トークンが\n失効してます。\nゲームプレイヤーを再起動の上\nゲームを開始してください";
    case PrepareApi:
      return "現在、購入をすることはできません";
    case MaintenanceApi:
      return "現在メンテナンス中のため、該当のアイテムは\n購入できません";
    case WaitsForApproval:
      return "お支払いの承認を待っています。\n承認されると、ホームでお届けします。";
    default:
      return Format("購入に失敗しました\nしばらくお待ちの上\nもう一度お試しください\n{0}",
                    reason == Error ? "" : ToString(reason));
  }
}

}  // namespace

// ---- ShopPopupListCell

void ShopPopupListCell::Fill(const ShopModel& shop, const Buyer& buyer) {
  const int left = RemainingLimitCount(shop, buyer);
  thumbnail.Load(shop.ThumbnailFileName);
  name.Set(shop.ShopName);
  description.Set(shop.ShopDescription);
  const bool isForAd = PurchaseTypeOf(shop) == PurchaseTypes::WatchAds;
  price.Set(isForAd ? "広告視聴に\nよって入手" : PriceOf(shop));
  price.Set("font", isForAd ? "17" : "28");
  limit.Show(shop.PurchaseLimit > 0 && left > 0);
  limit.Set(Format("あと{0}個", left));
  const std::string end = EndOfSale(shop, buyer);
  closeAt.Show(!end.empty());
  closeAt.Set(ConvertToDayAndTime(end) + "まで");
  purchaseButton.SetText(left < 1 ? "売り切れ" : "購入");
  purchaseButton.Enable(left > 0);
  soldOut.Show(left < 1);
  star.Show(left > 0);
  limitOpen.Set(LimitedOpenMessage(shop));
  limitOpen.Show(!limitOpen.Get().empty());
}

// ---- ShopPopup

void ShopPopup::Created() {
  Options.KeepsDisplay = true;
  seller.Load(Seller);
  seller.Play("wait");
  speech.Set(PickAtRandom(Greetings));
  for (int type = 1; ShopPopupTab & tab : tabs) tab.OnClick([this, type = Type(type++)] { ShowTab(type); });
  openExchangeShopButton.OnClick([] { TransitTo(TransitionEnums::TransitionTo::Exchange, -1); });
  historyButton.OnClick([] { return Open<ShopPurchaseHistoryPopup>(); });
  termButton.OnClick([] { return Open<PrivacyPolicyPopup>(PaymentServiceAct, std::function<void(int)>()); });
  Shop().OnUpdatePurchaseHistoires.Listen(this, [this] { ShowProducts(Reader::Keep); });
}

void ShopPopup::ShowRecord() {
  if (App::Get<Calendar>().Hour() != _hour && !_looking.Running()) _looking = LookAgain();
  gems.Set(ToCurrencyString(App::Get<UserManager>().GetUser().TotalGem()));
}

// Loads the history again each hour: some limits are reset then.
Task<> ShopPopup::LookAgain() {
  const int hour = App::Get<Calendar>().Hour();
  if (co_await Shop().GetPurchaseHistory(Caller::Game)) _hour = hour;
}

Task<bool> ShopPopup::Fill(Type type) {
  _new = App::Get<NoticeManager>().NewShops;  // opening the shop marks them as seen
  _hour = App::Get<Calendar>().Hour();
  if (!co_await Busy(Shop().GetPurchaseHistory())) co_return false;
  ShowTab(type);
  co_return true;
}

void ShopPopup::ShowTab(Type type) {
  _type = type;
  std::erase_if(_new, [=](int id) { return DefineFromTransitionId(id) == type; });
  ShowProducts(Reader::Top);
}

// Tabs without products are hidden.
void ShopPopup::ShowProducts(Reader from) {
  const Buyer buyer = Shop().Buyer();
  for (int number = 1; ShopPopupTab & tab : tabs) {
    const Type type = Type(number++);
    const Board shops = GetReleasedSortedShops(type, buyer);
    const auto isNew = [this](const ShopModel* shop) { return std::ranges::count(_new, shop->ShopId) > 0; };
    tab.Show(!shops.empty());
    tab.badge.Say("N", type != _type && std::ranges::any_of(shops, isNew));
    tab.Choose(type == _type);
  }
  const auto boards = Boards(GetReleasedSortedShops(_type, buyer));
  message.Show(boards.empty());
  list.Show(boards,
            [this, buyer](ShopPopupRow& row, const Board& shops) {
              const bool isSpecial = IsSpecial(shops.front());
              const auto fill = [&](ShopPopupListCell& cell, const ShopModel* shop) {
                cell.Fill(*shop, buyer);
                cell.detailButton.OnClick([shop] { return Open<ShopProductDetailPopup>(shop); });
                cell.purchaseButton.OnClick([this, shop] { return Buy(shop); });
              };
              if (isSpecial) fill(row.special, shops.front());
              for (std::size_t next = isSpecial; ShopPopupListCell & cell : row.products) {
                cell.Show(next < shops.size());
                if (next < shops.size()) fill(cell, shops[next]);
                ++next;
              }
            },
            {.From = from, .Layout = [](const Board& shops) {
               return IsSpecial(shops.front()) ? "ShopPopupSpecialRow" : "ShopPopupRow";
             }});
}

Task<> ShopPopup::Buy(const ShopModel* shop) {
  if (Shop().MustTellAge()) {
    const auto isKnown = co_await Open<ShopAgeConfirmPopup>();
    if (isKnown == false) co_await Tell("年齢更新エラー", "年齢の更新に失敗しました。");
    if (!isKnown.value_or(false)) co_return;
  }
  if (!co_await Open<ShopPurchaseConfirmPopup>(shop)) co_return;
  const bool isForAd = PurchaseTypeOf(*shop) == PurchaseTypes::WatchAds;
  if (isForAd && !co_await ShowAdMove()) co_return co_await Tell("動画広告エラー", "動画広告が再生できませんでした");
  PurchaseResult result =
      co_await Busy(isForAd ? Shop().RequestPurchaseForAds(shop->ShopId) : Shop().Purchase(shop->ShopId));
  while (result.End == Ending::Unsettled) {
    const bool tries = co_await Ask(
        "購入", "購入処理中にエラーが発生しました\n電波状況の良いところで再度お試しください\nリトライしますか？");
    if (!tries) co_return ReturnToTitle();  // the home screen finishes the purchase later
    result = co_await Busy(Shop().RetrySendReceipt(result.Open));
  }
  if (result.End == Ending::Failed) co_await Tell("購入", TextOf(result.Reason));
  // Removes products that the server no longer sells.
  if (result.End == Ending::Refused || result.Reason == IAPManager::FailureReason::LimitedDuration)
    co_await Busy(Shop().GetPurchaseHistory());
  if (result.End != Ending::Delivered) co_return;
  if (result.Goods.empty())
    co_await Tell("購入", "購入が完了しました");
  else
    co_await Open<ContentContextsPopup>("購入完了", "ありがとうございます。以下をお届けしました", result.Goods);
  co_await ShowLoginBonusesIfNeeded();  // the login bonus of a new pass starts today
}

Task<> OpenShop(ShopModel::DisplayTypes type) {
  if (CheckMaintenanceIfNeeded(PartialMaintenanceType::Shop)) co_await Open<ShopPopup>(type);
}

Task<> FinishPendingPurchase() {
  if (!Shop().HasPendingReceipts()) co_return;
  if (const auto name = co_await Busy(Shop().CheckPendingProduct())) {
    co_await Tell("確認", name->empty() ? "中断されていた購入処理が完了しました"
                                        : Format("前回中断された購入処理を行い\n{0}の購入が完了しました", *name));
    App::Get<PopupManager>().Run(ShowLoginBonusesIfNeeded());  // the login bonus of a new pass starts today
  }
}

extern constexpr PopupSamples ShopSamples = {{"ShopPopup", [](PopupManager& by) { by.Run(OpenShop()); }, true}};
