// What the server advertises on the home screen.
#pragma once
#include "game/core/feature_manager.h"
#include "game/master/transition_enums.h"
#include "game/net/base_data_model.h"

struct BannerMixinModel {
  RECORD((std::string, Asset, "asset"), (TransitionEnums::TransitionTo, Transition, "transition"),
         (int, TransitionId, "transition_id"))
};

struct BannerResultModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<BannerMixinModel>, BannerModels, "banners"))
};

class BannerManager : public FeatureManager {
 public:
  Task<> LoadUserData() override;  // without them the game goes on
  const std::vector<BannerMixinModel>& GetActiveBanners() const { return _banners; }
  void Reset() override { _banners.clear(); }

 private:
  std::vector<BannerMixinModel> _banners;
};
