// What one can do with cards, from the home screen.
#pragma once
#include "game/core/screen.h"
#include "game/gui/popup_manager.h"

class CharacterMenuPopup : public PopupWindowBase {
  PARTS(OrbelButton, deckButton, trainingButton, fortifyButton, exchangeButton)
  PARTS(Node, trainingNotice, trainingCampaign)  // somebody is back; trainings teach more

 public:
  void Fill(bool isAnimated = true) { Options.AnimatesOpening = isAnimated; }

 protected:
  void Created() override;
  void ShowRecord() override;

 private:
  void Enter(Destination to);
};
