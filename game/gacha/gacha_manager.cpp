#include "game/gacha/gacha_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/gacha/gacha_errors.h"
#include "game/net/api_client.h"
#include "game/net/user_notices.h"
#include "game/player/banner_manager.h"

namespace {

constexpr Call<GachaListResponse> List{"gacha", "list", GachaErrors};
constexpr Call<UserResponse> Read{"gacha", "read", {}, 0, Caller::Game};
constexpr Call<GachaPlayResponse> Draw{"gacha", "play", GachaErrors};

void MarkNew(GachaListResponse& response) {
  const auto& notice = response.UserNotice;
  if (!notice || !notice->GachaIds) return;
  for (GachaModel& gacha : response.PlayableList)
    gacha.IsNew = gacha.GachaId > 0 && std::ranges::count(*notice->GachaIds, gacha.GachaId) > 0;
}

}  // namespace

Task<Answer<GachaListResponse>> GachaManager::GetPlayableList() {
  auto answer = co_await Send(List);
  if (answer) MarkNew(*answer.Data);
  co_return answer;
}

Task<> GachaManager::ReadUnread(int gachaId) {
  const std::vector<std::string> ids = {std::to_string(gachaId)};
  if (!co_await Send(Read, {{"gachaIds", ToJson(ids)}}))
    Log::Error("The server does not know that gacha {0} was seen", gachaId);
}

Task<Answer<GachaPlayResponse>> GachaManager::Play(int gachaId, int productId) {
  const auto answer = co_await Send(Draw, {{"gacha_id", gachaId}, {"gacha_product_id", productId}});
  if (answer) App::Get<BannerManager>().UpdateBannerStatusPer(TransitionEnums::TransitionTo::Gacha, productId);
  co_return answer;
}
