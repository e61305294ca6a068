#include "game/rewards/present_manager.h"

#include "engine/base/format.h"
#include "game/net/api_client.h"

namespace {

constexpr ErrorRow PresentErrors[] = {
    {Status::NotRightPresentIds, "プレゼントエラー",
     "お客様が既に受け取ったか、\nまたは受取れないデータが見つかりました。\n運営までお問い合わせください。"},
};
constexpr Call<PresentListResponse> List{"present", "list", PresentErrors};
constexpr Call<PresentReceiveResponse> Receive{"present", "receive", PresentErrors};
constexpr Call<PresentHistoryResponse> History{"present", "history", PresentErrors};
}  // namespace

Task<Answer<PresentListResponse>> PresentManager::RequestList(ListFilter filter, ListOrder order, int lastCount) {
  return Send(List, {{"filter", int(filter)}, {"order", int(order)}, {"lastCount", lastCount}});
}

Task<Answer<PresentHistoryResponse>> PresentManager::RequestHistory(int lastCount) {
  return Send(History, {{"lastCount", lastCount}});
}

Task<Answer<PresentReceiveResponse>> PresentManager::RequestReceive(std::vector<std::string> presentIds) {
  return Send(Receive, {{"presentIds", Join(presentIds, ",")}});
}
