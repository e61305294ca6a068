// The numbers on the badges of the home screen.
#pragma once
#include "engine/base/signal.h"
#include "game/core/feature_manager.h"

struct UserNoticesModel;

class NoticeManager : public FeatureManager {
 public:
  Value<int> Presents, Missions, Gachas, Shops, Friends, News;
  std::vector<int> NewShops;  // the products that `Shops` counts
  Task<> ReadNews();          // call it when the player opens the news
  void Take(const UserNoticesModel& notices);
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  std::vector<int> _newsIds;
};
