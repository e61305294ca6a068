// The home screen. The ways into the features lie over it, in the footer menu.
#pragma once
#include <chrono>

#include "game/gui/scene_view.h"
#include "game/home/show/banner_list_view.h"
#include "game/home/show/user_info_view.h"
#include "game/social/show/navi_chara_controller.h"

class MypageView : public BaseSceneView {
  PARTS(UserInfoView, userInfo)
  PARTS(NaviCharaController, naviChara)
  PARTS(BannerListView, bannerListView)

 public:
  Task<> Initialize() override;
  bool BackScene() override { return true; }

 protected:
  void FirstShown() override;
  void Shown() override;
  void ShowRecord() override;

 private:
  void Greet();
  Task<> TellNews();
  void OpenMenuAgain();
  Task<> Welcome();
  Task<> TellWhatOpened();
  Task<> TellRace();
  Task<> InSight();
  TaskSlot _telling;
  std::chrono::local_days _welcomedOn{};
};
