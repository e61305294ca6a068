// The header, and the footer with the menu, over all screens. The home screen always shows the footer.
#pragma once
#include "game/core/screen.h"
#include "game/home/show/global_footer_menu_view.h"
#include "game/home/show/global_header_view.h"
#include "game/home/show/global_sub_menu_view.h"

// The state of the menu.
struct GlobalMenu {
  bool IsOpen = false;
};

class GlobalMenuView : public Node {
  PARTS(Button, shade)
  PARTS(GlobalFooterMenuView, footerMenuView)
  PARTS(GlobalHeaderView, headerView)
  PARTS(GlobalSubMenuView, subMenuView)

 public:
  struct Screen {
    SceneName Name = {};
    std::string Title = {};
    bool Header = false, TitleAndButton = false;
    TutorialEnums::FunctionType Explains = {};
  };
  void Follow(Screen screen);  // closes the menu

 protected:
  void Created() override;

 private:
  void Display(bool isMenuOpen);
  Task<> Unfold();
  Screen _screen;
  TaskSlot _opening;
};
