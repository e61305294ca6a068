#include "game/home/banner_list_view.h"

#include "game/core/transition_logic.h"
#include "game/player/user_manager.h"

namespace {
constexpr float RotationTime = 4, GlideSeconds = 0.4f;
}

void BannerListView::ShowRecord() {
  const bool isGuided = !App::Get<UserManager>().GetUser().IsFinishedTutorial();
  const auto banners = isGuided ? std::vector<BannerMixinModel>() : App::Get<BannerManager>().GetActiveBanners();
  if (list.Count() > 0 && banners == _banners) return;
  _banners = banners;
  bannerDefault.Show(banners.empty());
  list.Show(banners, [](BannerItemView& item, const BannerMixinModel& banner) {
    item.button.Face().Load(banner.Asset);
    item.button.OnClick([to = banner.Transition, id = banner.TransitionId] { TransitTo(to, id); });
  });
  list.Enable(banners.size() > 1);
  OnSnap(0);
}

void BannerListView::Frame(float) {
  if (!list.IsMoving() && list.Page() != _page) OnSnap(list.Page());
}

// Each banner gets its full time, however it came.
void BannerListView::OnSnap(int page) {
  _page = page;
  dots.ShowPage(page, int(list.Count()));
  _timer.End();
  if (list.Count() > 1) _timer = Rotate();
}

Task<> BannerListView::Rotate() {
  co_await Seconds(RotationTime);
  co_await Until([this] { return !list.IsMoving(); });
  list.ShowRow(std::size_t(_page + 1) % list.Count(), GlideSeconds);
}
