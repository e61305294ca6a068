#include "game/player/show/credit_add_popup.h"

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/gui/popup_samples.h"
#include "game/master/consts.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/credit_controller.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/user_manager.h"
#include "game/shop/show/shop_popup.h"

namespace {
CreditController& Credits() { return App::Get<CreditController>(); }
}  // namespace

struct CreditAddPopup::Way {
  ContentContextModel Item;
  std::string Name, Description, Count, Button;
  Task<> (CreditAddPopup::*Use)();
};

void CreditAddPopup::Fill(std::optional<Wish> wish) {
  Options = {.KeepsDisplay = true, .TapCloses = false};
  _wish = wish;
  const std::string question = "アイテムを消費してクレジットを追加しますか?";
  description.Set(wish ? "クレジットが不足しています。\n" + question : question);
  Credits().Changed.Listen(this, [this] {  // time brings credits, too
    if (IsDone() && !_using.Running()) CloseImmediately();
  });
}

bool CreditAddPopup::IsDone() const {
  return _wish ? Credits().CanYouPlayBattleBy(_wish->Count, _wish->IsQuest, _wish->IsContinue)
               : !Credits().GetCurrentUserCredit().CanYouRecover(1);
}

// The player reads how it went before anything else opens.
Task<> CreditAddPopup::Use(Task<> (CreditAddPopup::*way)()) {
  co_await (this->*way)();
  if (IsDone()) CloseImmediately();
}

Task<> CreditAddPopup::UseGems() {
  const auto count = co_await Open<CreditAddConfirmPopup>();
  if (count == CreditAddConfirmPopup::Count::One) co_await Credits().RecoverCreditByGem();
  if (count == CreditAddConfirmPopup::Count::All) co_await Credits().RecoverCreditAllByGemUse();
}

Task<> CreditAddPopup::BuyGems() { return OpenShop(); }

Task<> CreditAddPopup::WatchCm() {
  if (co_await Ask("CM閲覧", "CMを閲覧してクレジットを回復します。\nよろしいでしょうか？", "視聴する", "閉じる"))
    co_await Credits().RecoverCreditByCmWatch();
}

Task<> CreditAddPopup::UseItem() {
  if (co_await Ask("クレジット追加", "アイテムを利用してクレジットを回復します。\nよろしいでしょうか？", "確認"))
    co_await Credits().RecoverCreditByItem(ItemConst::CreditRecovery);
}

Task<> CreditAddPopup::PlayFree() {
  if (co_await Open<PlayByZeroConfirmPopup>(ItemConst::PlaySubscription))
    co_await Credits().RecoverCreditByItem(ItemConst::PlaySubscription);
}

// Tickets make quests free, but not matches or continues, so they are not offered for these.
std::vector<CreditAddPopup::Way> CreditAddPopup::WaysNow() const {
  const UserModel& user = App::Get<UserManager>().GetUser();
  const bool isShort = user.TotalGem() < CreditUnit();
  std::vector<Way> ways = {{{ContentType::Item, ItemConst::FreeGemId},
                            Format("星晶×{0}", CreditUnit()),
                            isShort ? "星晶が足りません。" : "クレジットを1つ、またはすべて回復する",
                            ToCurrencyString(user.TotalGem()) + "個",
                            isShort ? "購入する" : "使用する",
                            isShort ? &CreditAddPopup::BuyGems : &CreditAddPopup::UseGems}};
  if (user.CmCount() > 0) {
    ways.push_back({{},
                    "CMを見る",
                    "CMを視聴してクレジットを1追加",
                    Format("あと{0}回閲覧可", user.CmCount()),
                    "視聴する",
                    &CreditAddPopup::WatchCm});
  }
  if (const auto count = Owned(ItemConst::CreditRecovery)) {
    ways.push_back({{ContentType::Item, ItemConst::CreditRecovery},
                    "回復アイテム×1",
                    "クレジットを1つ追加する",
                    ToCurrencyString(count) + "個",
                    "使用する",
                    &CreditAddPopup::UseItem});
  }
  const auto tickets = Owned(ItemConst::PlaySubscription);
  const bool helps = !_wish || (_wish->IsQuest && !_wish->IsContinue);
  if (tickets > 0 && helps && Credits().GetCurrentUserCredit().MayPlayFree()) {
    ways.push_back({{ContentType::Item, ItemConst::PlaySubscription},
                    "遊び放題チケット×1",
                    Format("{0}時間クレジット使用なしで遊べる", FreeHours()),
                    ToCurrencyString(tickets) + "個",
                    "使用する",
                    &CreditAddPopup::PlayFree});
  }
  return ways;
}

void CreditAddPopup::ShowRecord() {
  const std::vector<Way> ways = WaysNow();
  listView.Set("size", Format("760 {0}", int(ways.size()) * 90));  // the window is as high as its rows
  listView.Show(ways, [this](CreditElementItem& row, const Way& way) {
    row.icon.Fill(way.Item);
    if (way.Use == &CreditAddPopup::WatchCm) row.icon.LoadIconImage("icon/gift");
    row.itemName.Set(way.Name);
    row.itemDescription.Set(way.Description);
    row.itemCount.Set(way.Count);
    row.button.SetText(way.Button);
    row.button.OnClick([this, use = way.Use] { _using = Use(use); });
  });
}

// A quest takes credits of its own, or one for as long as the player goes on playing.
Task<bool> AgreeToCredits(int need) {
  const auto& credits = App::Get<CreditController>();
  if (credits.CreditsToStart(need) == 0) co_return true;
  if (!credits.CanYouPlayBattleBy(need, true)) {
    co_await Open<CreditAddPopup>(CreditAddPopup::Wish{.Count = need, .IsQuest = true});
    co_return false;
  }
  const bool takesOne = credits.GetCurrentUserCredit().InUsed == 0;
  co_return (co_await Open<CreditConfirmPopup>(need, takesOne, CreditConfirmPopup::For::Quest)).value_or(false);
}

extern constexpr PopupSamples CreditAddSamples = {
    {"CreditAddPopup",
     [](PopupManager& by) { by.Run(by.Open<CreditAddPopup>(CreditAddPopup::Wish{UserCredit::Capacity + 1})); }}};
