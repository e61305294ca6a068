#include "game/pvp/show/contest_view.h"

#include "game/gui/loading.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_manager.h"
#include "game/pvp/pvp_result.h"
#include "game/pvp/show/match_entry.h"

Task<> ContestView::Initialize() {
  matchingButton.OnClick([this] { return Match(); });
  co_await Load();
}

// A match that was left counts first. Without an answer the screen keeps what it showed before.
Task<> ContestView::Load() {
  if (const int round = RoundNow()) _round = round;
  if (auto ended = co_await App::Get<PvpManager>().RequestResumeEndBattle()) _left = std::move(ended);
  Take(co_await RequestTop(_round, Caller::Player));
}

void ContestView::Take(const std::optional<PvpTopResponse>& top) {
  if (top) _top = *top;
  rankings.SetRankings(_top, League());
  ShowRecord();
}

// Matches and other screens may have changed everything.
Task<> ContestView::Refresh() {
  co_await Busy(Load());
  co_await TellNews();
}

Task<> ContestView::TellNews() {
  if (auto match = std::exchange(_left, {})) co_await TellLeftMatch(std::move(*match));
}

// Shows the round that has begun. If the call fails, the next look at the record tries again.
Task<> ContestView::GoOn() {
  const int round = RoundNow();
  const auto top = co_await RequestTop(round, Caller::Game);
  if (!top) co_return;
  _round = round;
  Take(top);
  co_await TellNews();
}

void ContestView::ShowRecord() {
  const int now = RoundNow();
  const bool isOver = now != 0 && now != _round;
  if (!isOver || !top.IsShown()) return ShowStanding();
  if (!_next.Running()) _next = GoOn();
}

void ContestView::ShowLeader(const char* motion) {
  const auto team = Team();
  const UserModel& user = App::Get<UserManager>().GetUser();
  const auto first = team && !team->Slots.empty() ? user.GetCharacter(team->Slots.front().CharacterCd) : nullptr;
  leader.Show(first != nullptr);
  if (!first) return;
  leader.Load(first->CharacterCardMaster().CharacterAppearanceId);
  if (leader.Reads() != motion) leader.Play(motion);
}

Task<> ContestView::Match() {
  if (!co_await IsOpenForMatches(League(), _round)) co_return;
  if (!co_await MayEnterMatch(Team(), League())) co_return;
  top.Hide();
  const bool hasBegun = co_await FindOpponent();
  top.Show();
  if (hasBegun) co_return;
  co_await Busy(Load());
  _left.reset();  // the player was asked before leaving, and knows
}

bool ContestView::BackScene() {
  if (matching.IsShown()) return matching.Leave(), true;
  return false;
}
