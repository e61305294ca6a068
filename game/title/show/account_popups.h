// What a new player passes on the way into the game: the choice between a new game and an old account, and the terms.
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

// The game begins once both texts were on show. The answer is given then.
class AgreementServicePopup : public PopupWindowBase {
  PARTS(OrbelButton, privacyPolicyButton, agreementServiceButton, startButton)
  PARTS(Image, privacyChecked, termsChecked)
  void Created() override;
  void Read(int text);
  void MarkSeen(int text);

 public:
  using Answer = bool;
};

// The legal texts behind tabs.
class PrivacyPolicyPopup : public PopupWindowBase {
  PARTS(Text, title, description)
  PARTS(Tabs, tabView)
  PARTS(ScrollView, scroll)

 public:
  static constexpr int TermOfService = 0, PrivacyPolicy = 1, PaymentServiceAct = 2, CommercialTransactionalLaw = 3;
  // Calls the function with each text that is shown.
  void Fill(int text, std::function<void(int)> onShown);

 private:
  void ShowText(int text);
  std::function<void(int)> _onShown;
};
