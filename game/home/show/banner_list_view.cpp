#include "game/home/show/banner_list_view.h"

#include "engine/scene/app.h"
#include "engine/scene/touch_router.h"
#include "game/assets/sound_manager.h"
#include "game/core/upward.h"
#include "game/player/user_manager.h"

namespace {
constexpr float RotationTime = 4, GlideSeconds = 0.4f;
}

// The pages form a ring: a copy of the first one follows the last one.
void BannerListView::Created() {
  list.PulledPastStart.Listen(this, [this] {
    if (_banners.size() < 2) return;
    list.ShowRow(_banners.size());
    list.ShowRow(_banners.size() - 1, GlideSeconds);
  });
  list.PulledPastEnd.Listen(this, [this] {  // when the player swipes before Frame has gone back to the first page
    if (_banners.size() < 2) return;
    list.ShowRow(0);
    list.ShowRow(1, GlideSeconds);
  });
}

void BannerListView::ShowRecord() {
  const bool isGuided = !App::Get<UserManager>().GetUser().IsFinishedTutorial();
  const auto banners = isGuided ? std::vector<BannerMixinModel>() : App::Get<BannerManager>().GetActiveBanners();
  if (list.Count() > 0 && banners == _banners) return;
  _banners = banners;
  bannerDefault.Show(banners.empty());
  auto ring = banners;
  if (ring.size() > 1) ring.push_back(ring.front());
  list.Show(std::move(ring), [](BannerItemView& item, const BannerMixinModel& banner) {
    item.button.Face().Load(banner.Asset);
    item.button.OnClick([to = banner.Transition, id = banner.TransitionId] { TransitTo(to, id); });
  });
  list.Enable(banners.size() > 1);
  OnSnap(0);
}

void BannerListView::Frame(float) {
  if (list.IsMoving()) return;
  if (list.Page() == int(_banners.size())) list.ShowRow(0);
  if (list.Page() == _page) return;
  if (!std::exchange(_turnsByItself, false)) App::Get<SoundManager>().PlaySe(SeType::SLIDE);
  OnSnap(list.Page());
}

// Starts the time of the page that is shown.
void BannerListView::OnSnap(int page) {
  _page = page;
  dots.ShowPage(page, int(_banners.size()));
  _timer.End();
  if (_banners.size() > 1) _timer = Rotate();
}

Task<> BannerListView::Rotate() {
  co_await Seconds(RotationTime);
  co_await Until([this] { return !list.IsMoving() && !App::Get<TouchRouter>().IsTouched(); });
  _turnsByItself = true;
  list.ShowRow(std::size_t(_page + 1), GlideSeconds);
}
