// The present box.
#include <algorithm>

#include "game/core/collections.h"
#include "server/gifts.h"

namespace {

constexpr int PageSize = 100;
constexpr std::size_t Kept = 1000;  // the length of the history

// Received presents are stored apart from the account: that is written with every change and should stay small.
struct PresentHistory {
  RECORD((Presents, Received, "received"))  // the oldest first
};
constexpr Kind<PresentHistory> Histories{"presents"};

void PutReceivedAway(CallContext& context) {
  Presents& all = context.Player.Presents;
  const auto received = std::ranges::stable_partition(all, [](const auto& one) { return !one->IsReceived(); });
  if (received.empty()) return;
  Presents& history = context.World.EditOrAdd(Histories, context.Player.UserId)->Received;
  history.insert(history.end(), received.begin(), received.end());
  if (history.size() > Kept) history.erase(history.begin(), history.end() - Kept);
  all.erase(received.begin(), received.end());
}

// The page after the first `held` entries.
Presents PageOf(const Presents& presents, int held) {
  const auto from = std::min(std::size_t(std::max(held, 0)), presents.size());
  const auto to = std::min(from + PageSize, presents.size());
  return {presents.begin() + std::ptrdiff_t(from), presents.begin() + std::ptrdiff_t(to)};
}

PresentListResponse ListPresents(CallContext& context) {
  const auto filter = ListFilter(context.Int("filter"));
  Presents waiting;
  std::ranges::copy_if(context.Player.Presents, std::back_inserter(waiting), [&](const auto& present) {
    const bool fits = filter == ListFilter::All || (filter == ListFilter::OnlyCard) == IsCard(present->ContentType);
    return fits && IsWaiting(*present);
  });
  if (context.Int("order") != int(ListOrder::Asc)) std::ranges::reverse(waiting);
  PresentListResponse answer;
  answer.Presents = PageOf(waiting, context.Int("lastCount"));
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

PresentHistoryResponse PresentsReceived(CallContext& context) {
  PutReceivedAway(context);  // accounts from older servers still hold received ones
  const auto history = context.World.Read(Histories, context.Player.UserId);
  Presents received = history ? history->Received : Presents();
  std::ranges::stable_sort(received, std::greater(), [](const auto& present) { return present->ReceivedDate; });
  PresentHistoryResponse answer;
  answer.Presents = PageOf(received, context.Int("lastCount"));
  return answer;
}

// If one id is invalid, nothing is received. Presents without room stay in the box.
PresentReceiveResponse ReceivePresents(CallContext& context) {
  Presents wanted;
  for (const std::string& id : Split(context.Text("presentIds"), ',')) {
    const auto present = FindBy(context.Player.Presents, &PresentModel::Id, id);
    if (!present || !IsWaiting(*present) || std::ranges::count(wanted, present) > 0)
      return context.Refuse(Status::NotRightPresentIds);
    wanted.push_back(present);
  }
  PresentReceiveResponse answer;
  answer.Succeed = true;
  for (const auto& present : wanted) {
    const bool isGiven = Give(context, ContentOf(*present), answer);
    if (isGiven) present->ReceivedDate = ServerDate();
    (isGiven ? answer.ReceivedPresentIds : answer.NotReceivePresentIds).push_back(present->Id);
  }
  PutReceivedAway(context);
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

}  // namespace

void AddPresentEndpoints(Endpoints& endpoints) {
  endpoints["present/list"] = Answers<ListPresents>();
  endpoints["present/receive"] = Answers<ReceivePresents>();
  endpoints["present/history"] = Answers<PresentsReceived>();
}
