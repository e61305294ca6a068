#include "game/home/show/global_menu_view.h"

#include "game/core/scene_names.h"
#include "game/player/user_manager.h"

void GlobalMenuView::Created() {
  headerView.subMenuButton.OnClick([this] {
    if (App::Get<UserManager>().GetUser().IsFinishedTutorial()) Display(!subMenuView.IsShown());
  });
  shade.OnClick([this] { Display(false); });
  footerMenuView.Leaves.Listen(this, [this] { Display(false); });
  Follow({});
}

void GlobalMenuView::Follow(Screen screen) {
  _screen = std::move(screen);
  Show(_screen.Header);
  headerView.SetTitle(_screen.Title);
  headerView.SetActiveTitleAndButton(_screen.TitleAndButton);
  headerView.SwitchLightTutorialBy(_screen.Explains);
  Display(false);
}

void GlobalMenuView::Display(bool isMenuOpen) {
  const bool isHome = _screen.Name == SceneNames::Mypage;
  App::Get<GlobalMenu>().IsOpen = isMenuOpen;
  shade.Show(isMenuOpen);
  subMenuView.Show(isMenuOpen);
  if (isMenuOpen) _opening = Unfold();
  subMenuView.ToggleHome(!isHome);
  footerMenuView.Show(isHome || isMenuOpen);
}

// Out of the button that opens it.
Task<> GlobalMenuView::Unfold() {
  subMenuView.Motion = {.Scale = {0.4f, 0.4f}, .Pivot = {1, 0}};
  co_await subMenuView.ScaleTo(1, 0.2f, Ease::OutBack, Clock::Unscaled);
}
