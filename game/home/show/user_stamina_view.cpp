#include "game/home/show/user_stamina_view.h"

#include "engine/base/format.h"
#include "engine/ui/switched.h"
#include "game/player/credit_controller.h"
#include "game/player/show/credit_add_popup.h"

namespace {
const UserCredit& Credit() { return App::Get<CreditController>().GetCurrentUserCredit(); }

std::string ClockText(int seconds) {
  const int hours = seconds / 3600, minutes = seconds / 60 % 60;
  return hours ? Format("{0}:{1:00}:{2:00}", hours, minutes, seconds % 60)
               : Format("{0:00}:{1:00}", minutes, seconds % 60);
}
}  // namespace

void UserStaminaView::Created() {
  timeButton.OnClick([this] {
    OnSwitch();
    App::Get<Switched>().Raise(false);
    ShowTime();
  });
  addButton.OnClick([] { return Open<CreditAddPopup>(std::nullopt); });
}

// Shows the time of the latest change, until the player chooses another one.
void UserStaminaView::SetStamina() {
  const UserCredit& credit = Credit();
  updated.SetCredits(credit);
  const bool playsFree = credit.IsOnSubscription();
  const Mode first = playsFree           ? Mode::Subscription
                     : credit.InUsed > 0 ? Mode::InUse
                     : credit.Used > 0   ? Mode::Spend
                                         : Mode::None;
  if (std::exchange(_first, first) != first) _mode = first;
  if (_mode != Mode::None && SecondsOf(_mode) <= 0) OnSwitch();
  ShowTime();
  addButton.Show(credit.CanYouRecover(1) && !playsFree);
  playSubscription.Show(playsFree);
}

int UserStaminaView::SecondsOf(Mode mode) const {
  const UserCredit& credit = Credit();
  return mode == Mode::InUse          ? credit.ReleaseRemainSec()
         : mode == Mode::Spend        ? credit.RemainSec()
         : mode == Mode::Subscription ? credit.FinishRemainSec()
                                      : 0;
}

void UserStaminaView::ShowTime() {
  constexpr std::string_view labels[] = {"", "使用中:あと", "回復まで", "遊び放題:あと"};
  const int seconds = SecondsOf(_mode);
  timeButton.SetText(Format("{0} {1}", labels[int(_mode)], ClockText(seconds)));
  timeButton.Show(seconds > 0);
}

// Changes to the next time that runs.
void UserStaminaView::OnSwitch() {
  const UserCredit& credit = Credit();
  const bool recovers = credit.IsRecovering();
  if (_mode == Mode::InUse)
    _mode = recovers ? Mode::Spend : credit.IsInUse() ? Mode::InUse : Mode::None;
  else if (_mode == Mode::Spend)
    _mode = credit.IsOnSubscription() ? Mode::Subscription
            : credit.IsInUse()        ? Mode::InUse
            : recovers                ? _mode
                                      : Mode::None;
  else if (_mode == Mode::Subscription)
    _mode = recovers ? Mode::Spend : credit.IsOnSubscription() ? _mode : Mode::None;
}
