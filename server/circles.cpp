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
  FriendCoinModel& coin = OrNew(owner.Info.Friend).Coin;
  if (coin.DepositAmount == 0) circle.Helped.clear(), coin = {.Amount = coin.Amount};
  coin.DepositAmount += isFriend ? MedalsOfFriend : MedalsOfGuest;
  if (!helped.empty()) {
    if (std::ranges::count(circle.Helped, helped) > 0) return;
    circle.Helped.push_back(helped);
  }
  ++(isFriend ? coin.HelpedFriendCount : coin.HelperGuestCount);
}

void AnswerRequest(CallContext& context, const Tie& asked) {
  World& world = context.World;
  const auto resident = world.Read(Accounts, asked.UserCd);
  if (!resident || !IsResident(*resident)) return;
  const Habit& habit = HabitOf(*resident);
  if (App::Get<ServerTimer>().GetElapsedTime(asked.Since) < habit.Answer) return;
  const bool agrees = Whim(*resident, NumberOf(context.Player.UserId)) < habit.Accepts;
  if (agrees && WhyNotFriends(world, context.Player, *resident) == 0)
    Bind(world, context.Player.UserId, asked.UserCd, FriendStatus::Approved);
  else
    Part(world, context.Player.UserId, asked.UserCd);
}

void TakeAlong(CallContext& context, Circle& circle, int day) {
  for (const Tie& tie : circle.Ties) {
    const auto resident = context.World.Read(Accounts, tie.UserCd);
    if (tie.Status == FriendStatus::Approved && resident && IsResident(*resident) &&
        Whim(*resident, day) < HabitOf(*resident).Helps)
      Reward(context.Player, circle, tie.UserCd, true);
  }
  for (int guests = Pick(NumberOf(context.Player.UserId), day, 3); guests > 0; --guests)
    Reward(context.Player, circle, "", false);
}

void AskForFriendship(CallContext& context, int day) {
  World& world = context.World;
  const int friends = CircleOf(world, context.Player.UserId).Count(FriendStatus::Approved);
  if (friends > Capacity(context.Player) - SeatsForPlayers - AskersADay) return;
  auto near = Strangers(context);
  std::erase_if(near, [](const auto& one) { return !IsResident(*one); });
  near.resize(std::min<std::size_t>(near.size(), AskersNear));
  const std::string& player = context.Player.UserId;
  for (int i = 0; i < AskersADay && !near.empty(); ++i) {
    if (CircleOf(world, player).Count(FriendStatus::Pending) >= MostAskers) return;
    const auto asker = near.begin() + Pick(std::atoi(player.c_str()), day * AskersADay + i, int(near.size()));
    const bool isAgreed = context.Player.Info.Friend && context.Player.Info.Friend->EnabledAutoApproval &&
                          WhyNotFriends(world, context.Player, **asker) == 0;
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

void Mingle(CallContext& context) {
  World& world = context.World;
  for (const Tie& tie : std::vector(CircleOf(world, context.Player.UserId).Ties)) {
    if (tie.Status == FriendStatus::Applying) AnswerRequest(context, tie);
  }
  const int today = Today();
  Circle& circle = CircleOf(world, context.Player.UserId);
  const int since = circle.Day == 0 ? today : std::max(circle.Day, today - MostDaysAway);
  if (circle.Day == today) return;
  for (int day = since; day < today; ++day) TakeAlong(context, circle, day);
  circle.Day = today;
  AskForFriendship(context, today);
}

void Thank(CallContext& context, const std::string& lender) {
  const auto owner = context.World.Edit(Accounts, lender);
  if (!owner || IsResident(*owner)) return;
  Circle& circle = CircleOf(context.World, lender);
  const Tie* tie = FindBy(circle.Ties, &Tie::UserCd, context.Player.UserId);
  Reward(*owner, circle, context.Player.UserId, tie && tie->Status == FriendStatus::Approved);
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

std::vector<std::shared_ptr<const Account>> Strangers(CallContext& context) {
  const Circle& circle = CircleOf(context.World, context.Player.UserId);
  auto strangers = context.World.All(Accounts);
  std::erase_if(strangers, [&](const auto& one) {
    return one->UserId == context.Player.UserId || !one->Info.userName ||
           FindBy(circle.Ties, &Tie::UserCd, one->UserId);
  });
  std::ranges::stable_sort(strangers, {}, [level = context.Player.Info.Level()](const auto& one) {
    return std::abs(one->Info.Level() - level);
  });
  return strangers;
}
