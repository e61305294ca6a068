#include "game/character/screen_head.h"

#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/player/user_manager.h"

void ScreenHead::Created() {
  backButton.ClickSe = SeType::CLOSE;
  backButton.OnClick([] { ::Back(); });
  App::Get<UserManager>().OnUpdateUser.Listen(this, [this] { ShowWallet(); });
  ShowWallet();
}

void ScreenHead::ShowWallet() {
  const UserInfoModel info = App::Get<UserManager>().GetUser().Info.value_or(UserInfoModel());
  gold.Set(ToCurrencyString(info.Gold()));
  gem.Set(ToCurrencyString(info.TotalGem()));
}
