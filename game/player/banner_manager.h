// The banners of the home screen. Some disappear when the player has used their offer a number of times.
#pragma once
#include "game/core/feature_manager.h"
#include "game/enums/transition_enums.h"
#include "game/net/base_data_model.h"

// How often the player can still use a single offer of a banner, such as a product of an exchange shop. -1: no limit.
struct TargetAllowableSet {
  RECORD((int, AllowableCount, "allowableCount"), (int, TargetId, "target_id"))
};

struct BannerMixinModel {
  RECORD((std::string, Asset, "asset"), (TransitionEnums::TransitionTo, Transition, "transition"),
         (int, TransitionId, "transition_id"), (int, AllowableCount, "allowableCount"),
         (std::vector<TargetAllowableSet>, TableAllowableSets, "targetAllowableSet"))
  bool ShouldDisplay = true;  // not sent
};

struct BannerResultModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<BannerMixinModel>, BannerModels, "banners"))
};

class BannerManager : public FeatureManager {
 public:
  std::vector<BannerMixinModel> GetActiveBanners() const;
  // The player has finished a quest, bought in the shop, or drawn or exchanged one thing.
  void UpdateBannerStatusPerQuestEnd();
  void UpdateBannerStatusPerPurchase();
  void UpdateBannerStatusPer(TransitionEnums::TransitionTo transition, int targetId);

  Task<> LoadUserData(Caller by) override;  // the game starts without them after a failure
  void Reset() override { _banners.clear(); }

 private:
  std::vector<BannerMixinModel> _banners;
};
