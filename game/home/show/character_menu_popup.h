// The home screen's menu of everything to do with cards.
#pragma once
#include "game/core/screen.h"
#include "game/gui/popup_manager.h"

class CharacterMenuPopup : public PopupWindowBase {
  PARTS(OrbelButton, deckButton, trainingButton, fortifyButton, exchangeButton)
  PARTS(Node, trainingNotice, trainingCampaign)  // a training is over; trainings give more

 public:
  void Fill(bool isAnimated = true) { Options.AnimatesOpening = isAnimated; }

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  void Enter(Destination to);
};
