#include "game/home/global_menu_view.h"

void GlobalMenuView::Created() {
  headerView.subMenuButton.OnClick([this] { Display(!subMenuView.IsShown()); });
  shade.OnClick([this] { Display(false); });
  Follow({});
}

void GlobalMenuView::Follow(Screen screen) {
  _screen = std::move(screen);
  Show(_screen.Header);
  headerView.SetTitle(_screen.Title);
  headerView.SetActiveTitleAndButton(_screen.TitleAndButton);
  headerView.RefreshUserInfo();
  Display(false);
}

void GlobalMenuView::Display(bool isMenuOpen) {
  const bool isHome = _screen.Name == SceneNames::Mypage;
  shade.Show(isMenuOpen);
  subMenuView.Show(isMenuOpen);
  subMenuView.ToggleHome(!isHome);
  footerMenuView.Show(isHome || isMenuOpen);
}
