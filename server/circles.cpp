#include "server/circles.h"

#include <algorithm>

#include "game/art/pen.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "server/residents.h"

namespace {

constexpr int MedalsOfFriend = 5, MedalsOfGuest = 2;
constexpr int MostDaysAway = 7, AskersADay = 2, MostAskers = 5, AskersNear = 30;
constexpr int SeatsForPlayers = 5;  // places in the friend list that residents leave free

int Today() { return DayNumber(Now()); }

int Capacity(const Account& player) { return player.Info.LimitCount.value_or(LimitCountModel()).Friend; }

// Each use of a borrowed fighter earns medals. A named player counts only once until the owner has received them.
void Reward(Account& owner, Circle& circle, const std::string& helped, bool isFriend) {
  if (!owner.Info.Friend) owner.Info.Friend.emplace();
  FriendCoinModel& coin = owner.Info.Friend->Coin;
  if (coin.DepositAmount == 0) circle.Helped.clear();
  coin.DepositAmount += isFriend ? MedalsOfFriend : MedalsOfGuest;
  if (!helped.empty()) {
    if (std::ranges::count(circle.Helped, helped) > 0) return;
    circle.Helped.push_back(helped);
  }
  ++(isFriend ? coin.HelpedFriendCount : coin.HelperGuestCount);
}

void AnswerRequest(Visit& visit, const Tie& asked) {
  World& world = visit.Server.World;
  const auto resident = world.Read(Accounts, asked.UserCd);
  if (!resident || !IsResident(*resident)) return;
  const Habit& habit = HabitOf(*resident);
  if (App::Get<ServerTimer>().GetElapsedTime(asked.Since) < habit.Answer) return;
  const bool agrees = Whim(*resident, NumberOf(visit.Player.UserId)) < habit.Accepts;
  if (agrees && WhyNotFriends(world, visit.Player, *resident) == 0)
    Bind(world, visit.Player.UserId, asked.UserCd, FriendStatus::Approved);
  else
    Part(world, visit.Player.UserId, asked.UserCd);
}

void TakeAlong(Visit& visit, Circle& circle, int day) {
  for (const Tie& tie : circle.Ties) {
    const auto resident = visit.Server.World.Read(Accounts, tie.UserCd);
    if (tie.Status == FriendStatus::Approved && resident && IsResident(*resident) &&
        Whim(*resident, day) < HabitOf(*resident).Helps)
      Reward(visit.Player, circle, tie.UserCd, true);
  }
  for (int guests = Pick(NumberOf(visit.Player.UserId), day, 3); guests > 0; --guests)
    Reward(visit.Player, circle, "", false);
}

void AskForFriendship(Visit& visit, int day) {
  World& world = visit.Server.World;
  const int friends = CircleOf(world, visit.Player.UserId).Count(FriendStatus::Approved);
  if (friends > Capacity(visit.Player) - SeatsForPlayers - AskersADay) return;
  auto near = Strangers(visit);
  std::erase_if(near, [](const auto& one) { return !IsResident(*one); });
  near.resize(std::min<std::size_t>(near.size(), AskersNear));
  const std::string& player = visit.Player.UserId;
  for (int i = 0; i < AskersADay && !near.empty(); ++i) {
    if (CircleOf(world, player).Count(FriendStatus::Pending) >= MostAskers) return;
    const auto asker = near.begin() + Pick(std::atoi(player.c_str()), day * AskersADay + i, int(near.size()));
    const bool isAgreed = visit.Player.Info.Friend && visit.Player.Info.Friend->EnabledAutoApproval &&
                          WhyNotFriends(world, visit.Player, **asker) == 0;
    Bind(world, player, (*asker)->UserId, isAgreed ? FriendStatus::Approved : FriendStatus::Pending);
    near.erase(asker);
  }
}

}  // namespace

Circle& CircleOf(World& world, const std::string& player) { return *world.EditOrAdd(Circles, player); }

void Bind(World& world, const std::string& player, const std::string& other, FriendStatus status) {
  using enum FriendStatus;
  const auto set = [&](const std::string& one, const std::string& to, FriendStatus as) {
    Circle& circle = CircleOf(world, one);
    std::erase_if(circle.Ties, [&](const Tie& tie) { return tie.UserCd == to; });
    circle.Ties.push_back({to, as, ServerDate(), as == Approved});
  };
  set(player, other, status);
  set(other, player, status == Applying ? Pending : status == Pending ? Applying : status);
}

void Part(World& world, const std::string& player, const std::string& other) {
  std::erase_if(CircleOf(world, player).Ties, [&](const Tie& tie) { return tie.UserCd == other; });
  std::erase_if(CircleOf(world, other).Ties, [&](const Tie& tie) { return tie.UserCd == player; });
}

int WhyNotFriends(World& world, const Account& player, const Account& other) {
  const auto isFull = [&](const Account& one) {
    return CircleOf(world, one.UserId).Count(FriendStatus::Approved) >= Capacity(one);
  };
  return isFull(player) ? Status::OverLimitUserFriendCount : isFull(other) ? Status::OverLimitOtherFriendCount : 0;
}

void Mingle(Visit& visit) {
  World& world = visit.Server.World;
  for (const Tie& tie : std::vector(CircleOf(world, visit.Player.UserId).Ties)) {
    if (tie.Status == FriendStatus::Applying) AnswerRequest(visit, tie);
  }
  const int today = Today();
  Circle& circle = CircleOf(world, visit.Player.UserId);
  const int since = circle.Day == 0 ? today : std::max(circle.Day, today - MostDaysAway);
  if (circle.Day == today) return;
  for (int day = since; day < today; ++day) TakeAlong(visit, circle, day);
  circle.Day = today;
  AskForFriendship(visit, today);
}

void Thank(Visit& visit, const std::string& lender) {
  const auto owner = visit.Server.World.Edit(Accounts, lender);
  if (!owner || IsResident(*owner)) return;
  Circle& circle = CircleOf(visit.Server.World, lender);
  const Tie* tie = FindBy(circle.Ties, &Tie::UserCd, visit.Player.UserId);
  Reward(*owner, circle, visit.Player.UserId, tie && tie->Status == FriendStatus::Approved);
}

std::vector<std::string> FriendNotices(World& world, const std::string& player) {
  std::vector<std::string> codes;
  for (const Tie& tie : CircleOf(world, player).Ties) {
    if (tie.IsNew || tie.Status == FriendStatus::Pending) codes.push_back(tie.UserCd);
  }
  const auto account = world.Read(Accounts, player);
  if (account && account->Info.Friend && account->Info.Friend->Coin.DepositAmount > 0) codes.push_back(player);
  return codes;
}

std::vector<std::shared_ptr<const Account>> Strangers(Visit& visit) {
  const Circle& circle = CircleOf(visit.Server.World, visit.Player.UserId);
  auto strangers = visit.Server.World.All(Accounts);
  std::erase_if(strangers, [&](const auto& one) {
    return one->UserId == visit.Player.UserId || !one->Info.userName || FindBy(circle.Ties, &Tie::UserCd, one->UserId);
  });
  std::ranges::stable_sort(strangers, {}, [level = visit.Player.Info.Level()](const auto& one) {
    return std::abs(one->Info.Level() - level);
  });
  return strangers;
}
