// Popups before a new player's first login: the choice between a new game and an existing account, and the terms.
#pragma once
#include "engine/ui/scroll_view.h"
#include "engine/ui/toggle.h"
#include "game/gui/popup_manager.h"

class UserDataCreationPopup : public PopupWindowBase {
  PARTS(OrbelButton, newGameButton, continueButton)
  void Created() override;

 public:
  enum class Choice { NewGame, Continue };
  using Answer = Choice;
};

// The game starts once the player has opened both texts. Earlier, the start button says so.
class AgreementServicePopup : public PopupWindowBase {
  PARTS(OrbelButton, privacyPolicyButton, agreementServiceButton, startButton)
  PARTS(Image, privacyChecked, termsChecked)
  void Created() override;
  void OnOpen() override;
  void Read(int text);
  void MarkSeen(int text);
  bool HasSeenAll() const;
  Task<> StartGame();

 public:
  using Answer = bool;
  void Confirm() override { startButton.Tap(); }  // also while it is not gold: then it says what is missing
};

// The legal texts, one on each tab.
class PrivacyPolicyPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(Tabs, tabView)
  PARTS(ScrollView, scroll)

 public:
  static constexpr int TermOfService = 0, PrivacyPolicy = 1, PaymentServiceAct = 2, CommercialTransactionalLaw = 3;
  // Calls `onShown` with each text that the player opens.
  void Fill(int text, std::function<void(int)> onShown);

 private:
  void ShowText(int text);
  std::function<void(int)> _onShown;
};
