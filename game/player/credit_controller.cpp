#include "game/player/credit_controller.h"

#include "engine/base/format.h"
#include "game/assets/sound_manager.h"
#include "game/core/display_texts.h"
#include "game/core/local_notifications.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/rewarded_ad_popup.h"
#include "game/master/reward_rows.h"
#include "game/player/contents.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

namespace {
constexpr const char* CreditError = "クレジットエラー";
UserManager& User() { return App::Get<UserManager>(); }
}  // namespace

CreditController::CreditController() {
  User().OnCreditUpdated.Listen(this, [this](const UserCredit& credit) { Take(credit); });
  Reset();
  if (const auto& known = User().GetUser().Info->UserCreditSet) Take(*known);
}

void CreditController::Reset() {
  _model = {};
  Every(1, [this] {
    Step();
    Changed.Raise();
  });
}

// Up to three dates may have passed since the server sent the credits. Each step handles one.
void CreditController::Take(const UserCredit& credit) {
  _model = credit.Copy();
  for (int i = 0; i < 3; ++i) Step();
  App::Get<LocalNotificationManager>().RegisterCreditMax(_model.RemainSecToMax());
  Changed.Raise();
}

void CreditController::Step() {
  const auto hasPassed = [](const std::string& date) { return !date.empty() && IsWithinDuration(date, ""); };
  // The credit in use comes first: after the computer has slept, it is the last one to recover.
  if (hasPassed(_model.ReleaseDate)) _model.OnEndCreditUse();
  if (hasPassed(_model.RecoveryDate)) return _model.OnEndRecovered();
  if (!_model.RecoveryDate.empty() && _model.RemainSec() < 1 && _model.Used > 0) _model.OnEndRecovered();
  if (_model.SubscriptionItemId > 0 && hasPassed(_model.FinishDate)) _model.OnEndSubscription();
}

bool CreditController::CanYouPlayBattleBy(int count, bool isQuest, bool isContinue) const {
  if (isQuest && count == 0 && _model.IsOnSubscription()) return true;
  const bool takesOne = isQuest && !isContinue && _model.InUsed == 0;
  return _model.Unused >= count + takesOne;
}

int CreditController::CreditsToStart(int ownCredits) const {
  return _model.IsOnSubscription() ? 0 : ownCredits + (_model.InUsed == 0);
}

Task<bool> CreditController::Done(bool isDone, int count) {
  if (!isDone) co_return false;
  App::Get<SoundManager>().PlaySe(SeType::CREDIT);
  co_await Tell("クレジット追加完了", Format("クレジットを{0}つ回復しました!", count), "OK");
  co_return true;
}

Task<bool> CreditController::RecoverCreditByGem() {
  if (User().GetUser().TotalGem() == 0) {
    co_await Tell("星晶不足", "星晶が不足してます。\nショップで購入の上再度お試しください。", "OK");
    co_return false;
  }
  if (!_model.CanYouRecover(1)) {
    co_await Tell(CreditError, "クレジットは規定数以上回復できません。", "OK");
    co_return false;
  }
  co_return co_await Done(co_await Busy(User().RequestRecoveryCreditByGem(1)), 1);
}

Task<bool> CreditController::RecoverCreditAllByGemUse() {
  if (!_model.CanYouRecoverAll()) {
    co_await Tell(CreditError, "クレジットは既に全回復してます。", "OK");
    co_return false;
  }
  const int count = _model.Used;
  co_return co_await Done(co_await Busy(User().RequestRecoveryCreditByGem(count)), count);
}

Task<bool> CreditController::RecoverCreditByCmWatch() {
  if (User().GetUser().CmCount() == 0) {
    co_await Tell("CM閲覧制限", "本日のCM視聴回数が上限に達しました。", "OK");
    co_return false;
  }
  if (!co_await ShowAdMove()) co_return false;
  if (!_model.CanYouRecover(1)) {  // the last credit has come back by time meanwhile
    co_await Tell(CreditError, "クレジットは既に全回復してます。", "OK");
    co_return false;
  }
  co_return co_await Done(co_await Busy(User().RequestRecoveryCreditByCmWatch()), 1);
}

Task<bool> CreditController::RecoverCreditByItem(int itemId) {
  if (Owned(itemId) < 1) {
    co_await Tell("アイテム不足", "指定されたアイテムが足りません。\n再起動をして再度お試しください", "OK");
    co_return false;
  }
  if (itemId != ItemConst::PlaySubscription) {
    if (_model.CanYouRecoverAll()) {
      co_return co_await Done(co_await Busy(User().RequestRecoveryCreditByItem(itemId, 1)), 1);
    }
    co_await Tell(CreditError, "クレジットは既に全回復してます。", "OK");
    co_return false;
  }
  if (!_model.MayPlayFree()) {
    co_await Tell("遊び放題エラー", "前回の使用から24時間以内はこちらのアイテムは使えません。", "OK");
    co_return false;
  }
  if (!co_await Busy(User().RequestPlayByZero(itemId, 1))) co_return false;
  App::Get<SoundManager>().PlaySe(SeType::CREDIT);
  co_await Tell("遊び放題開始",
                Format("遊び放題を開始しました!\n期間:{0}まで", ConvertToDisplayDateTime(_model.FinishDate)), "OK");
  co_return true;
}
