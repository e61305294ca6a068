#include "game/battle/modes/in_game_continue_popup.h"

#include "game/player/credit_controller.h"

namespace {

void ShowLamps(Many<Image>& lamps, int unused, int inUsed) {
  for (int i = 0; i < int(lamps.size()); ++i)
    lamps[std::size_t(i)].Load(i < unused ? "ui/lamp/ready" : i < unused + inUsed ? "ui/lamp/use" : "ui/lamp/spent");
}

}  // namespace

// A stray tap must not give the fight up.
void InGameContinuePopup::Created() {
  Options.TapCloses = false;
  continueButton.OnClick([this] { Reply(true); });
}

void InGameContinuePopup::Fill() {
  const UserCredit& credit = App::Get<CreditController>().GetCurrentUserCredit();
  ShowLamps(currentCredit, credit.Unused, credit.InUsed);
  ShowLamps(afterCredit, credit.Unused - 1, credit.InUsed);
}
