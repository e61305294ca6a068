#include "game/home/show/global_header_view.h"

#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/player/credit_controller.h"
#include "game/player/user_manager.h"
#include "game/shop/show/shop_popup.h"
#include "game/tutorial/show/light_tutorial_popup.h"

namespace {
// Ignores a second quick tap, which was meant for the screen before.
Task<> GoBack() {
  constexpr float RestSeconds = 0.6f;
  ::Back();
  co_await Seconds(RestSeconds, Clock::Unscaled);
}
}  // namespace

void GlobalHeaderView::Created() {
  backButton.ClickSe = SeType::CANCEL;
  backButton.OnClick([] { return GoBack(); });
  gemAddButton.OnClick([] { return OpenShop(); });
  App::Get<CreditController>().Changed.Listen(this, [this] { staminaView.SetStamina(); });
}

void GlobalHeaderView::SetActiveTitleAndButton(bool isActive) {
  backView.Show(isActive);
  bar.Show(isActive);
}

void GlobalHeaderView::SwitchLightTutorialBy(TutorialEnums::FunctionType function) {
  lightTutorialButton.Show(HasLightTutorial(function));
  lightTutorialButton.OnClick([function] { return Open<LightTutorialPopup>(function); });
}

void GlobalHeaderView::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (!user.Info) return;
  gold.Set(ToCurrencyString(user.Gold()));
  gem.Set(ToCurrencyString(user.TotalGem()));
  staminaView.SetStamina();
}
