// The player's credits as five lamps, the time until something changes, and a button that gets credits back.
#pragma once
#include "game/gui/orbel_button.h"
#include "game/player/show/credit_confirm_popups.h"

class UserStaminaView : public Node {
  PARTS(CreditViewController, updated)
  PARTS(OrbelButton, addButton)
  PARTS(Text, playSubscription)
  PARTS(Button, timeButton)

 public:
  void SetStamina();

 protected:
  void Created() override;

 private:
  enum class Mode { None, InUse, Spend, Subscription };
  int SecondsOf(Mode mode) const;
  void ShowTime();
  void OnSwitch();
  Mode _mode = Mode::None, _first = Mode::None;
};
