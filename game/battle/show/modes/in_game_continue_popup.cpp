#include "game/battle/show/modes/in_game_continue_popup.h"

#include "game/gui/popup_samples.h"
#include "game/player/credit_controller.h"

// A tap beside the window must not end the fight.
void InGameContinuePopup::Created() {
  Options.TapCloses = false;
  continueButton.OnClick([this] { Reply(true); });
  closeButton.OnClick([this] { Reply(false); });
  App::Get<CreditController>().Changed.Listen(this, [this] { ShowRecord(); });  // credits recover with time
}

void InGameContinuePopup::ShowRecord() {
  const UserCredit& credit = App::Get<CreditController>().GetCurrentUserCredit();
  currentCredit.SetCredits(credit);
  afterCredit.SetCredits(CreditAfter(credit, 1, false));
}

extern constexpr PopupSamples InGameContinueSamples = {PlayerSample<InGameContinuePopup>};
