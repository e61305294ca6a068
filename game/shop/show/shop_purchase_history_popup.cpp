#include "game/shop/show/shop_purchase_history_popup.h"

#include <algorithm>
#include <ctime>

#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"
#include "game/shop/shop_manager.h"

namespace {

constexpr std::pair<std::string_view, const char*> Reasons[] = {{"Present", "運営からの配布"},
                                                                {"BattleDrop", "クエスト"},
                                                                {"Payment", "ショップ購入"},
                                                                {"PaymentReward", "ショップ購入"},
                                                                {"LegacyBalance", "その他獲得"},
                                                                {"Refund", "データ復元"},
                                                                {"Exchange", "交換所"},
                                                                {"CardFrameAdd", "カード所持枠拡張"},
                                                                {"Credit", "クレジット回復"},
                                                                {"Gacha", "ガチャ"},
                                                                {"Training", "修行"}};

// In the player's time zone.
std::string LocalDate(std::time_t seconds) {
  std::tm parts{};
  localtime_r(&seconds, &parts);
  char text[24];
  return {text, std::strftime(text, sizeof text, "%Y/%m/%d %H:%M", &parts)};
}

}  // namespace

std::string ConvertReasonBy(std::string_view reason) {
  const auto found = std::ranges::find(Reasons, reason, &std::pair<std::string_view, const char*>::first);
  return found == std::end(Reasons) ? "不明" : found->second;
}

void ShopPurchaseHistoryCell::Fill(const UserGemTransaction& entry) {
  date.Set(LocalDate(entry.CreatedAt));
  reason.Set(ConvertReasonBy(entry.Reason));
  paidGems.Set(entry.IsPaid() ? ToCurrencyString(entry.Amount) : "");
  freeGems.Set(entry.IsPaid() ? "" : ToCurrencyString(entry.Amount));
}

void ShopPurchaseHistoryPopup::Created() {
  Options.KeepsDisplay = true;
  const UserModel& user = App::Get<UserManager>().GetUser();
  paidGems.Set(ToCurrencyString(user.PaidGem()));
  freeGems.Set(ToCurrencyString(user.FreeGem()));
}

void ShopPurchaseHistoryPopup::OnOpen() {
  _entries.Load(
      [this](int) {
        return App::Get<ShopManager>().GetStoneHistory(_entries.All.empty() ? 0 : _entries.All.back().EntryNum);
      },
      &ShopStoneHistoryResponse::GemTransactions,
      [this](Reader from) {
        list.Show(_entries.All,
                  [](ShopPurchaseHistoryCell& cell, const UserGemTransaction& entry) { cell.Fill(entry); },
                  {.From = from});
      });
}

extern constexpr PopupSamples ShopPurchaseHistorySamples = {PlayerSample<ShopPurchaseHistoryPopup>};
