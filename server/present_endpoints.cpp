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

void PutReceivedAway(Visit& visit) {
  Presents& all = visit.Player.Presents;
  const auto received = std::ranges::stable_partition(all, [](const auto& one) { return !one->IsReceived(); });
  if (received.empty()) return;
  Presents& history = visit.Server.World.EditOrAdd(Histories, visit.Player.UserId)->Received;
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

PresentListResponse ListPresents(Visit& visit) {
  const auto filter = ListFilter(visit.Int("filter"));
  Presents waiting;
  std::ranges::copy_if(visit.Player.Presents, std::back_inserter(waiting), [&](const auto& present) {
    const bool fits = filter == ListFilter::All || (filter == ListFilter::OnlyCard) == IsCard(present->ContentType);
    return fits && IsWaiting(*present);
  });
  if (visit.Int("order") != int(ListOrder::Asc)) std::ranges::reverse(waiting);
  PresentListResponse answer;
  answer.Presents = PageOf(waiting, visit.Int("lastCount"));
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

PresentHistoryResponse PresentsReceived(Visit& visit) {
  PutReceivedAway(visit);  // accounts from older servers still hold received ones
  const auto history = visit.Server.World.Read(Histories, visit.Player.UserId);
  Presents received = history ? history->Received : Presents();
  std::ranges::stable_sort(received, std::greater(), [](const auto& present) { return present->ReceivedDate; });
  PresentHistoryResponse answer;
  answer.Presents = PageOf(received, visit.Int("lastCount"));
  return answer;
}

// If one id is invalid, nothing is received. Presents without room stay in the box.
PresentReceiveResponse ReceivePresents(Visit& visit) {
  Presents wanted;
  for (const std::string& id : Split(visit.Text("presentIds"), ',')) {
    const auto present = FindBy(visit.Player.Presents, &PresentModel::Id, id);
    if (!present || !IsWaiting(*present) || std::ranges::count(wanted, present) > 0)
      return visit.Refuse<PresentReceiveResponse>(Status::NotRightPresentIds);
    wanted.push_back(present);
  }
  PresentReceiveResponse answer;
  answer.Succeed = true;
  for (const auto& present : wanted) {
    const bool isGiven = Give(visit, ContentOf(*present), answer);
    if (isGiven) present->ReceivedDate = ServerDate();
    (isGiven ? answer.ReceivedPresentIds : answer.NotReceivePresentIds).push_back(present->Id);
  }
  PutReceivedAway(visit);
  answer.UserNotice = NoticesOf(visit.Player);
  return answer;
}

}  // namespace

void AddPresentEndpoints(Endpoints& endpoints) {
  endpoints["present/list"] = Answers<ListPresents>();
  endpoints["present/receive"] = Answers<ReceivePresents>();
  endpoints["present/history"] = Answers<PresentsReceived>();
}
