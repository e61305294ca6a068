// The banners of the home screen, a page each. The next one comes after a while.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/orbel_button.h"
#include "game/gui/page_dots.h"
#include "game/home/banner_manager.h"

class BannerItemView : public Node {
 public:
  PARTS(OrbelButton, button)
};

class BannerListView : public Node {
  PARTS(List, list)
  PARTS(Image, bannerDefault)
  PARTS(PageDots, dots)

 public:
  void SetBanners(const std::vector<BannerMixinModel>& banners);

 protected:
  void Frame(float) override;

 private:
  void OnSnap(int page);
  Task<> Rotate();
  int _page = 0;
  Only _timer;
};
