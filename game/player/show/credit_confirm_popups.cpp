#include "game/player/show/credit_confirm_popups.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/master/consts.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"

static const UserCredit& Now() { return App::Get<CreditController>().GetCurrentUserCredit(); }

UserCredit CreditAfter(UserCredit credit, int useCount, bool shouldUse) {
  credit.InUsed = shouldUse || credit.InUsed > 0;
  credit.Used = std::min(credit.Used + useCount, UserCredit::Capacity - credit.InUsed);
  credit.Unused = UserCredit::Capacity - credit.InUsed - credit.Used;
  return credit;
}

void CreditViewController::SetCredits(const UserCredit& credit) {
  for (int i = 0; i < int(lamp.size()); ++i) {
    const bool isReady = i < credit.Unused, isInUse = !isReady && i < credit.Unused + credit.InUsed;
    lamp[std::size_t(i)].Load(isReady ? "ui/lamp/ready" : isInUse ? "ui/lamp/use" : "ui/lamp/spent");
  }
}

// What is shown is what is paid: time frees a credit and brings others back while the player reads.
void CreditAddConfirmPopup::Fill() {
  App::Get<CreditController>().Changed.Listen(this, [this] { ShowRecord(); });
  singleButton.OnClick([this] { Reply(Count::One); });
  totalButton.OnClick([this] { Reply(Count::All); });
}

void CreditAddConfirmPopup::ShowRecord() {
  const UserCredit& credit = Now();
  const std::int64_t gems = App::Get<UserManager>().GetUser().TotalGem(),
                     all = std::int64_t(credit.Used) * CreditUnit();
  current.SetCredits(credit);
  currentGemCount.Set(ToCurrencyString(gems));
  singleGemCount.Set(ToCurrencyString(CreditUnit()));
  allGemCount.Set(ToCurrencyString(all));
  singleButton.Enable(credit.CanYouRecover(1) && gems >= CreditUnit());
  totalButton.Enable(credit.CanYouRecoverAll() && gems >= all);
}

void CreditConfirmPopup::Fill(int useCount, bool shouldUse, For what) {
  const std::string_view start = what == For::Quest ? "クエスト" : what == For::League ? "蒼穹闘技祭" : "バトルシップ";
  if (what != For::Quest)
    description.Set(Format("{0}を開始するのに\nクレジットを{1}つ消費します。", start, useCount));
  else if (!shouldUse)
    description.Set(Format("このクエストはクレジットを\n{0}つ消費します。", useCount));
  else if (useCount == 0)
    description.Set("クエストを開始するのに\nクレジットを1つ使用します。");
  else
    description.Set(Format(
        "クエストを開始するのに\nクレジットを1つ使用します。\n\nまた、このクエストはクレジットを\n{0}つ消費します。",
        useCount));
  const auto showLamps = [this, useCount, shouldUse] {
    pre.SetCredits(Now());
    after.SetCredits(CreditAfter(Now(), useCount, shouldUse));
  };
  showLamps();
  App::Get<CreditController>().Changed.Listen(this, showLamps);  // some come back while the player reads
  confirmButton.OnClick([this] {
    App::Get<SoundManager>().PlaySe(SeType::CREDIT);
    Reply(true);
  });
}

int FreeHours() { return ItemMap.OrFirst(ItemConst::PlaySubscription).Value / 3600; }

void PlayByZeroConfirmPopup::Fill(int itemId) {
  description.Set(
      Format("{0}時間クレジット消費なしで遊ぶことができます。\n遊び放題チケットを使用しますか？", FreeHours()));
  itemIcon.Fill({ContentType::Item, itemId});
  count.Set(Format("所持数：{0}", ToCurrencyString(Owned(itemId))));
  button.Enable(!Now().IsOnSubscription());
  button.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples CreditConfirmSamples = {
    PlayerSample<CreditAddConfirmPopup>, PlayerSample<CreditConfirmPopup, 1, true, CreditConfirmPopup::For::Quest>,
    PlayerSample<PlayByZeroConfirmPopup, 3002>};
