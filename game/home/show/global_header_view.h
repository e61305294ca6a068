// The bar above the screens: back button, title, credits, money, and the button of the menu.
#pragma once
#include "game/enums/tutorial_enums.h"
#include "game/gui/record_view.h"
#include "game/home/show/user_stamina_view.h"

class GlobalHeaderView : public RecordView {
  PARTS(Node, backView)
  PARTS(Image, bar)
  PARTS(Text, sceneTitleText, gold, gem)
  PARTS(OrbelButton, backButton, gemAddButton, lightTutorialButton)
  PARTS(UserStaminaView, staminaView)

 public:
  PARTS(OrbelButton, subMenuButton)

  void SetTitle(std::string title) { sceneTitleText.Set(std::move(title)); }
  void SetActiveTitleAndButton(bool isActive);
  void SwitchLightTutorialBy(TutorialEnums::FunctionType function);

 protected:
  void Created() override;
  void ShowRecord() override;
};
