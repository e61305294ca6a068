#include "game/rewards/show/login_bonus_sheet.h"

#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/gui/loading.h"
#include "game/gui/ui_effect_manager.h"
#include "game/rewards/login_bonus_manager.h"
#include "game/shop/show/shop_popup.h"

namespace {

constexpr float StampSeconds = 0.24f, SoundAt = 0.75f * StampSeconds, StampScale = 14;

// Such as "期間: 2026/01/01 00:00 ～ 2026/01/31 23:59". Empty for a bonus without an end.
std::string PeriodOf(const UserLoginBonusModel& bonus) {
  const LoginBonusModel& row = LoginBonusMap.OrFirst(bonus.LoginBonusId);
  if (!bonus.LastReceivableDate.empty()) return "期間: ～ " + ConvertToDisplayDateTime(bonus.LastReceivableDate);
  if (row.CloseAt.empty()) return "";
  return Format("期間: {0} ～ {1}", ConvertToDisplayDateTime(row.ReleaseAt), ConvertToDisplayDateTime(row.CloseAt));
}

}  // namespace

int SheetSizeOf(int loginBonusId) {
  const int days = MaxDayOf(loginBonusId);
  return days < 2 ? 1 : days <= 5 ? 5 : days <= 10 ? 10 : 15;
}

// ---- LoginBonusIcon

void LoginBonusIcon::Fill(int loginBonusId, int dayNumber, bool isStamped, bool isToday) {
  StopStampAnime();
  const Contents contents = LoginBonusContents(loginBonusId, dayNumber);
  const ContentContextModel content = contents.empty() ? ContentContextModel() : contents.front();
  icon.Fill(content);
  day.Set(Format("{0}日目", dayNumber));
  amount.Set("×" + ToLargeDisplayString(content.Amount));
  stamp.Show(isStamped);
  today.Show(isToday);
}

void LoginBonusIcon::StartStampAnime() { _stamping = Stamp(); }

void LoginBonusIcon::StopStampAnime() {
  _stamping.End(), _sounding.End();
  stamp.Show();
  stamp.Motion = {};
}

// Waits until the sheet's pictures are drawn.
Task<> LoginBonusIcon::Stamp() {
  stamp.Hide();
  co_await PicturesReady(1);
  stamp.Show();
  stamp.Motion.Scale = {StampScale, StampScale};
  stamp.Motion.Alpha = 0.7f;
  _sounding = Sound();
  co_await stamp.ScaleTo(1, StampSeconds, Ease::InQuad);
  co_await stamp.FadeTo(1, StampSeconds);
}

// Plays the sound just before the stamp reaches the sheet.
Task<> LoginBonusIcon::Sound() {
  co_await Seconds(SoundAt);
  App::Get<SoundManager>().PlaySe(SeType::LOGIN);
  Run(App::Get<UIEffectManager>().Play(UIEffects::Stamp, &icon));
}

// ---- LoginBonusSheetView

void LoginBonusSheetView::Created() {
  shopButton.OnClick([] { return OpenShop(ShopModel::DisplayTypes::LoginBonus); });
}

void LoginBonusSheetView::Fill(const UserLoginBonusModel& bonus) {
  const int id = bonus.LoginBonusId;
  // A bonus that repeats fills the whole sheet, also beyond its last day.
  const int size = LoginBonusMap.OrFirst(id).IsRepeat == 1 ? SheetSizeOf(id) : MaxDayOf(id);
  const int reached = bonus.DontHave ? 0 : SheetDayOf(id, bonus.TotalReceivedDay);
  title.Set(LoginBonusMap.OrFirst(id).LoginBonusName);
  timeLimitText.Set(PeriodOf(bonus));
  lockRoot.Show(bonus.DontHave);
  _current = {};
  for (int number = 1; LoginBonusIcon & cell : cells) {
    cell.Show(number <= size);
    if (number <= size) cell.Fill(id, number, number <= reached, number == reached);
    if (number == reached) _current = Ref(cell);
    ++number;
  }
}

void LoginBonusSheetView::StartStampAnime() {
  if (_current) _current->StartStampAnime();
}

void LoginBonusSheetView::StopStampAnime() {
  if (_current) _current->StopStampAnime();
}
