#include "game/player/credit_add_popup.h"

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/master/consts.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/rewards/contents.h"
#include "game/rewards/item_manager.h"

namespace {

struct Way {
  std::string Icon, Name, Description, Count, Question;
  Task<bool> (*Recover)();
};

CreditController& Credits() { return App::Get<CreditController>(); }

std::vector<Way> WaysNow() {
  const UserManager& user = App::Get<UserManager>();
  const UserInfoModel info = user.GetUser().Info.value_or(UserInfoModel());
  const UserCredit& credit = Credits().GetCurrentUserCredit();
  const std::string gems = ToCurrencyString(info.TotalGem()) + "個";
  std::vector<Way> ways;
  const auto gem = [&](int credits, std::string description, Task<bool> (*recover)()) {
    const int price = credits * CreditUnit();
    ways.push_back({"icon/gem", Format("星晶×{0}", price), std::move(description), gems,
                    Format("星晶を{0}個使ってクレジットを回復します。\nよろしいでしょうか?", price), recover});
  };
  gem(1, "クレジットを1つ追加する", [] { return Credits().RecoverCreditByGem(); });
  if (credit.Used > 1) gem(credit.Used, "全回復する", [] { return Credits().RecoverCreditAllByGemUse(); });
  if (info.CmCount() > 0) {
    ways.push_back({"icon/gift", "CMを見る", "CMを視聴してクレジットを1追加", Format("あと{0}回閲覧可", info.CmCount()),
                    "CMを閲覧してクレジットを回復します。\nよろしいでしょうか?",
                    [] { return Credits().RecoverCreditByCmWatch(); }});
  }
  if (const int count = Owned(ItemConst::CreditRecovery)) {
    ways.push_back({"thum_item_3001", "回復アイテム×1", "クレジットを1つ追加する", Format("{0}個", count),
                    "アイテムを利用してクレジットを回復します。\nよろしいでしょうか?",
                    [] { return Credits().RecoverCreditByItem(ItemConst::CreditRecovery); }});
  }
  if (Owned(ItemConst::PlaySubscription) > 0 && Credits().CanYouUsePlaySubscription()) {
    ways.push_back({"icon/ticket", "遊び放題チケット×1", "2時間クレジット使用なしで遊べる",
                    Format("{0}個", Owned(ItemConst::PlaySubscription)),
                    "2時間クレジット消費なしで遊ぶことができます。\n遊び放題チケットを使用しますか?",
                    [] { return Credits().RecoverCreditByItem(ItemConst::PlaySubscription); }});
  }
  return ways;
}

Task<> Use(Way way) {
  if (co_await Ask("クレジット追加", way.Question, "確認")) co_await way.Recover();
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
  listView.Show(WaysNow(), [](CreditElementItem& row, const Way& way) {
    row.icon.Load(way.Icon);
    row.itemName.Set(way.Name);
    row.itemDescription.Set(way.Description);
    row.itemCount.Set(way.Count);
    row.button.OnClick([way] { return Use(way); });
  });
}
