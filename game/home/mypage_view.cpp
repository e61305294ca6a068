#include "game/home/mypage_view.h"

Task<> MypageView::Initialize() {
  userInfo.ShowPlayer();
  naviChara.LoadNaviChara();
  bannerListView.SetBanners(App::Get<BannerManager>().GetActiveBanners());
  co_return;
}

void MypageView::Shown() { naviChara.PlayVoice(MiscEnums::NaviCharaVoiceType::Mypage); }
