// The banners of the home screen, a page each. The next one comes after a while.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/orbel_button.h"
#include "game/gui/page_dots.h"
#include "game/gui/record_view.h"
#include "game/player/banner_manager.h"

class BannerItemView : public Node {
 public:
  PARTS(OrbelButton, button)
};

class BannerListView : public RecordView {
  PARTS(List, list)
  PARTS(Image, bannerDefault)
  PARTS(PageDots, dots)

 protected:
  void Created() override;
  void Frame(float) override;
  void ShowRecord() override;  // an offer may have been bought

 private:
  void OnSnap(int page);
  Task<> Rotate();
  std::vector<BannerMixinModel> _banners;
  int _page = 0;
  bool _turnsByItself = false;  // without the sound of the player's swipe
  TaskSlot _timer;
};
