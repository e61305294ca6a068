#include "game/player/banner_manager.h"

#include <algorithm>

#include "game/net/api_client.h"

using enum TransitionEnums::TransitionTo;

namespace {

void CountDown(BannerMixinModel& banner) {
  if (banner.AllowableCount > 0) banner.ShouldDisplay = --banner.AllowableCount > 0;
}

}  // namespace

Task<> BannerManager::LoadUserData(Caller by) {
  const auto answer = co_await Send(Call<BannerResultModel>{"banner", "getUserData", {}, Quiet, by});
  if (answer) _banners = answer->BannerModels;
}

std::vector<BannerMixinModel> BannerManager::GetActiveBanners() const {
  std::vector<BannerMixinModel> active;
  std::ranges::copy_if(_banners, std::back_inserter(active), &BannerMixinModel::ShouldDisplay);
  return active;
}

void BannerManager::UpdateBannerStatusPerQuestEnd() {
  for (BannerMixinModel& banner : _banners) {
    if (banner.Transition == Quest || banner.Transition == EventQuest || banner.Transition == FreeQuest)
      CountDown(banner);
  }
}

void BannerManager::UpdateBannerStatusPerPurchase() {
  for (BannerMixinModel& banner : _banners) {
    if (banner.Transition == Shop) CountDown(banner);
  }
}

// Counts the purchase, and hides a banner whose offers are all used up.
void BannerManager::UpdateBannerStatusPer(TransitionEnums::TransitionTo transition, int targetId) {
  for (BannerMixinModel& banner : _banners) {
    if (banner.Transition != transition || banner.TableAllowableSets.empty()) continue;
    for (TargetAllowableSet& target : banner.TableAllowableSets) {
      if (target.TargetId == targetId && target.AllowableCount > 0) --target.AllowableCount;
    }
    const auto isLeft = [](const TargetAllowableSet& target) { return target.AllowableCount > 0; };
    const auto isUnlimited = [](const TargetAllowableSet& target) { return target.AllowableCount == -1; };
    if (std::ranges::none_of(banner.TableAllowableSets, isLeft) &&
        !std::ranges::all_of(banner.TableAllowableSets, isUnlimited))
      banner.ShouldDisplay = false;
  }
}
