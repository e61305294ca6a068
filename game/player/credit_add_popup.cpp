#include "game/player/credit_add_popup.h"

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/master/consts.h"
#include "game/player/credit_confirm_popups.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/rewards/contents.h"
#include "game/rewards/item_manager.h"
#include "game/shop/shop_popup.h"

namespace {

constexpr int FreeHours = 2;

struct Way {
  std::string Icon, Name, Description, Count, Button;
  Task<> (*Use)();
};

CreditController& Credits() { return App::Get<CreditController>(); }

Task<> UseGems() {
  const auto count = co_await Open<CreditAddConfirmPopup>();
  if (count == CreditAddConfirmPopup::Count::One) co_await Credits().RecoverCreditByGem();
  if (count == CreditAddConfirmPopup::Count::All) co_await Credits().RecoverCreditAllByGemUse();
}

Task<> BuyGems() { return OpenShop(); }

Task<> WatchCm() {
  if (co_await Ask("CM閲覧", "CMを閲覧してクレジットを回復します。\nよろしいでしょうか？", "視聴する"))
    co_await Credits().RecoverCreditByCmWatch();
}

Task<> UseItem() {
  if (co_await Ask("クレジット追加", "アイテムを利用してクレジットを回復します。\nよろしいでしょうか？", "確認"))
    co_await Credits().RecoverCreditByItem(ItemConst::CreditRecovery);
}

Task<> PlayFree() {
  if (co_await Open<PlayByZeroConfirmPopup>(ItemConst::PlaySubscription, FreeHours))
    co_await Credits().RecoverCreditByItem(ItemConst::PlaySubscription);
}

std::vector<Way> WaysNow() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  const bool isShort = user.TotalGem() < CreditUnit();
  std::vector<Way> ways = {{"icon/gem", Format("星晶×{0}", CreditUnit()),
                            isShort ? "星晶が足りません。" : "クレジットを1つ、またはすべて回復する",
                            ToCurrencyString(user.TotalGem()) + "個", isShort ? "購入する" : "使用する",
                            isShort ? BuyGems : UseGems}};
  if (user.CmCount() > 0) {
    ways.push_back({"icon/gift", "CMを見る", "CMを視聴してクレジットを1つ追加する",
                    Format("あと{0}回閲覧可", user.CmCount()), "視聴する", WatchCm});
  }
  if (const int count = Owned(ItemConst::CreditRecovery)) {
    ways.push_back(
        {"thum_item_3001", "回復アイテム×1", "クレジットを1つ追加する", Format("{0}個", count), "使用する", UseItem});
  }
  if (Owned(ItemConst::PlaySubscription) > 0 && Credits().CanYouUsePlaySubscription()) {
    ways.push_back({"icon/ticket", "遊び放題チケット×1", Format("{0}時間クレジット使用なしで遊べる", FreeHours),
                    Format("{0}個", Owned(ItemConst::PlaySubscription)), "使用する", PlayFree});
  }
  return ways;
}

}  // namespace

void CreditAddPopup::Fill(bool isShort) {
  Options = {.KeepsDisplay = true, .TapCloses = false};
  const std::string question = "アイテムを消費してクレジットを追加しますか?";
  description.Set(isShort ? "クレジットが不足しています。\n" + question : question);
  ShowWays();
  App::Get<UserManager>().OnUpdateUser.Listen(this, [this] {
    const UserCredit& credit = Credits().GetCurrentUserCredit();
    if (!credit.CanYouRecover(1) || credit.IsOnSubscription()) return CloseImmediately();
    ShowWays();
  });
}

void CreditAddPopup::ShowWays() {
  const std::vector<Way> ways = WaysNow();
  listView.Set("size", Format("760 {0}", int(ways.size()) * 90));  // the window is as high as its rows
  listView.Show(ways, [](CreditElementItem& row, const Way& way) {
    row.icon.Load(way.Icon);
    row.itemName.Set(way.Name);
    row.itemDescription.Set(way.Description);
    row.itemCount.Set(way.Count);
    row.button.SetText(way.Button);
    row.button.OnClick(way.Use);
  });
}
