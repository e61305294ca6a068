#include "game/rewards/present_manager.h"

#include "engine/base/format.h"
#include "game/net/api_client.h"

namespace {
constexpr Call<PresentListResponse> List{"present", "list", PresentErrors};
constexpr Call<PresentReceiveResponse> Receive{"present", "receive", PresentErrors};
constexpr Call<PresentHistoryResponse> History{"present", "history", PresentErrors};
}  // namespace

Task<std::optional<Presents>> PresentManager::RequestList(ListFilter filter, ListOrder order, int lastCount) {
  const auto answer = co_await Send(List, {{"filter", int(filter)}, {"order", int(order)}, {"lastCount", lastCount}});
  if (!answer) co_return std::nullopt;
  co_return answer->Presents;
}

Task<std::optional<Presents>> PresentManager::RequestHistory(int lastCount) {
  const auto answer = co_await Send(History, {{"lastCount", lastCount}});
  if (!answer) co_return std::nullopt;
  co_return answer->Presents;
}

Task<std::optional<PresentReceiveResponse>> PresentManager::RequestReceive(std::vector<std::string> presentIds) {
  const auto answer = co_await Send(Receive, {{"presentIds", Join(presentIds, ",")}});
  if (!answer) co_return std::nullopt;
  co_return *answer;
}
