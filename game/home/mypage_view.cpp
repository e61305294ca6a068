#include "game/home/mypage_view.h"

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/core/upward.h"
#include "game/player/user_manager.h"

Task<> MypageView::Initialize() {
  App::Get<UserManager>().OnUpdateUser.Listen(this, [this] { ShowPlayer(); });
  titleButton.OnClick([] { ReturnToTitle(); });
  ShowPlayer();
  co_return;
}

void MypageView::ShowPlayer() {
  const UserInfoModel info = App::Get<UserManager>().GetUser().Info.value_or(UserInfoModel());
  userName.Set(info.UserName().empty() ? "名無しの旅人" : info.UserName());
  level.Set(ToLevelString(info.Level()));
  gold.Set(Format("{0} G", ToCurrencyString(info.Gold())));
  gem.Set(Format("星晶 {0}", ToCurrencyString(info.TotalGem())));
}
