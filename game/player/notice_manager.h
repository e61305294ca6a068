// What waits for the player: the numbers on the badges of the home screen.
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/app.h"
#include "game/net/base_data_model.h"

class NoticeManager : public Manager {
 public:
  Value<int> Presents, Missions, Gachas, Shops, Friends, News;
  void Update(const UserNoticesModel& notice);
  void Reset() override { Presents = Missions = Gachas = Shops = Friends = News = 0; }
};
