// Friends: the list, the search, requests, and borrowed fighters.
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/master/consts.h"
#include "game/player/item_manager.h"
#include "server/circles.h"
#include "server/gifts.h"
#include "server/residents.h"

namespace {

using enum FriendStatus;

constexpr std::size_t Suggested = 10, Guests = 5, NearStrangers = 40, MostNamed = 1000;

std::shared_ptr<UserCharacterModel> FavoriteOf(const Account& account) {
  return FindBy(account.Characters, &UserCharacterModel::ObjectCd, account.Info.FavoriteCharacterCd());
}

FriendModel Seen(const Account& other, FriendStatus status) {
  return {.UserCd = other.UserId,
          .UserName = other.Info.UserName(),
          .IsFriend = status == Approved,
          .LastLoginDate = LastSeen(other),
          .FavoriteCharacter = FavoriteOf(other),
          .Level = other.Info.Level(),
          .Status = status};
}

// Friends in the answer are no longer new.
template <class Answer>
Answer WithNotices(CallContext& context, Answer answer) {
  for (Tie& tie : CircleOf(context.World, context.Player.UserId).Ties)
    tie.IsNew &= !FindBy(answer.Friends, &FriendModel::UserCd, tie.UserCd);
  answer.UserNotice.emplace().FriendCds = FriendNotices(context.World, context.Player.UserId);
  return answer;
}

using Others = std::vector<std::shared_ptr<const Account>>;

// Picks up to `count`: other players first, at most half of the result, then residents at random.
Others SomeOf(Others near, std::size_t count) {
  const auto residents = std::ranges::stable_partition(near, [](const auto& one) { return !IsResident(*one); });
  const std::size_t players = std::min(near.size() - residents.size(), count / 2);
  Others some(near.begin(), near.begin() + std::ptrdiff_t(players));
  Others left(residents.begin(), residents.end());
  left.resize(std::min(left.size(), NearStrangers));
  while (some.size() < count && !left.empty()) {
    const auto next = left.begin() + RandomInt(0, int(left.size()) - 1);
    some.push_back(*next);
    left.erase(next);
  }
  return some;
}

std::vector<UserCacheModel> Suggestions(CallContext& context) {
  std::vector<UserCacheModel> seen;
  for (const auto& one : SomeOf(Strangers(context), Suggested)) seen.push_back(PublicRecordOf(*one));
  return seen;
}

// Who only counts friends leaves the news and the waiting coins for the friends' screen, which tells them.
GetFriendDataResponse GetFriendData(CallContext& context) {
  Mingle(context);
  const bool isCount = context.Int("count") == 1;
  GetFriendDataResponse answer;
  for (Tie& tie : CircleOf(context.World, context.Player.UserId).Ties) {
    const auto other = context.World.Read(Accounts, tie.UserCd);
    if (!other) continue;
    answer.Friends.push_back(Seen(*other, tie.Status));
    if (!isCount && std::exchange(tie.IsNew, false)) answer.NewFriendUserCds.push_back(tie.UserCd);
  }
  if (isCount) return answer;
  answer.SearchedUser = Suggestions(context);
  // Pays out the waiting coins.
  FriendCoinModel& coin = OrNew(context.Player.Info.Friend).Coin;
  const int before = coin.Amount;
  coin.Amount += std::exchange(coin.DepositAmount, 0);
  if (coin.Amount > before) answer.ReceiveFriendCoinResult = ReceiveFriendCoinResult{before, coin.Amount};
  // Told in any case: the last answer may have been lost, and the game may have given up asking for it.
  answer.Info.emplace().Friend = context.Player.Info.Friend;
  return WithNotices(context, std::move(answer));
}

FriendSearchResponse SearchByDisplayId(CallContext& context) {
  const std::string wanted = context.Text("displayId");
  FriendSearchResponse answer;
  for (const auto& one : context.World.All(Accounts)) {
    if (one->Info.displayId && *one->Info.displayId == wanted && one->UserId != context.Player.UserId)
      answer.SearchedUserCache = PublicRecordOf(*one);
  }
  return answer;
}

GetFriendDataResponse SearchAuto(CallContext& context) { return {.SearchedUser = Suggestions(context)}; }

// The players in the request, each once. With `between`, only those with this status: it may have changed since the
// client loaded the list.
std::vector<std::shared_ptr<const Account>> Named(CallContext& context, std::optional<FriendStatus> between = {}) {
  std::vector<std::shared_ptr<const Account>> named;
  const Circle& circle = CircleOf(context.World, context.Player.UserId);
  auto codes = Distinct(Split(context.Text("userCds"), ','), std::identity());
  codes.resize(std::min(codes.size(), MostNamed));
  for (const std::string& code : codes) {
    const auto other = context.World.Read(Accounts, code);
    const Tie* tie = FindBy(circle.Ties, &Tie::UserCd, code);
    if (other && code != context.Player.UserId && (!between || (tie && tie->Status == *between)))
      named.push_back(other);
  }
  return named;
}

// 0 when the request was made. If the other player has already asked, both become friends.
int Ask(CallContext& context, const Account& other, FriendStatus& status) {
  World& world = context.World;
  const Circle& circle = CircleOf(world, context.Player.UserId);
  const Tie* tie = FindBy(circle.Ties, &Tie::UserCd, other.UserId);
  status = tie ? tie->Status : Applying;
  if (status == Approved || (tie && status == Applying)) return 0;
  if (const int fault = WhyNotFriends(world, context.Player, other)) return fault;
  if (!tie && circle.Count(Applying) >= FriendRequestLimitCount()) return Status::OverLimitUserApplyFriendCount;
  if (tie || (other.Info.Friend && other.Info.Friend->EnabledAutoApproval)) status = Approved;
  Bind(world, context.Player.UserId, other.UserId, status);
  return 0;
}

FriendChangeResponse Apply(CallContext& context) {
  FriendChangeResponse answer;
  for (const auto& other : Named(context)) {
    FriendStatus status{};
    if (const int fault = Ask(context, *other, status)) return context.Refuse(fault);
    answer.Friends.push_back(Seen(*other, status));
  }
  return WithNotices(context, std::move(answer));
}

FriendChangeResponse Approve(CallContext& context) {
  World& world = context.World;
  FriendChangeResponse answer;
  for (const auto& other : Named(context, Pending)) {
    if (const int fault = WhyNotFriends(world, context.Player, *other)) return context.Refuse(fault);
    Bind(world, context.Player.UserId, other->UserId, Approved);
    answer.Friends.push_back(Seen(*other, Approved));
  }
  return WithNotices(context, std::move(answer));
}

// Withdraws or refuses a request, or ends a friendship. A request that was accepted in the meantime stays a friendship
// and is sent back.
template <FriendStatus Between>
FriendChangeResponse End(CallContext& context) {
  for (const auto& other : Named(context, Between)) Part(context.World, context.Player.UserId, other->UserId);
  FriendChangeResponse answer;
  for (const auto& other : Named(context, Approved)) answer.Friends.push_back(Seen(*other, Approved));
  return WithNotices(context, std::move(answer));
}

UserResponse UpdateAutoApproval(CallContext& context) {
  OrNew(context.Player.Info.Friend).EnabledAutoApproval = context.Int("enabledAutoApproval") == 1;
  return {};
}

// Suggests strangers whose fighter is about as strong as the player's best card.
Others SomeGuests(CallContext& context) {
  int best = 0;
  for (const auto& card : context.Player.Characters) best = std::max(best, card->Level);
  Others near = Strangers(context);
  std::ranges::stable_sort(near, {}, [best](const auto& one) {
    const auto card = FavoriteOf(*one);
    return std::abs((card ? card->Level : 0) - best);
  });
  return SomeOf(std::move(near), Guests);
}

GetQuestFriendResponse GetQuestFriendList(CallContext& context) {
  GetQuestFriendResponse answer;
  auto& offered = CircleOf(context.World, context.Player.UserId).Offered;
  offered.clear();
  const auto offer = [&](const Account& other, bool isFriend) {
    const auto card = FavoriteOf(other);
    if (!card) return;
    answer.Friends.push_back({other.UserId, other.Info.UserName(), isFriend, LastSeen(other), card});
    offered.push_back(OfferOf(other, card->ObjectCd));
  };
  for (const Tie& tie : CircleOf(context.World, context.Player.UserId).Ties) {
    const auto other = context.World.Read(Accounts, tie.UserCd);
    if (other && tie.Status == Approved) offer(*other, true);
  }
  std::ranges::stable_sort(answer.Friends, std::greater(), &QuestFriendModel::LastLoginDate);
  for (const auto& guest : SomeGuests(context)) offer(*guest, false);
  return answer;
}

}  // namespace

void AddFriendEndpoints(Endpoints& endpoints) {
  endpoints["friend/getFriendData"] = Answers<GetFriendData>();
  endpoints["displayid/search"] = Answers<SearchByDisplayId>();
  endpoints["friend/search/auto"] = Answers<SearchAuto>();
  endpoints["friend/apply"] = Answers<Apply>();
  endpoints["friend/approve"] = Answers<Approve>();
  endpoints["friend/cancel"] = Answers<End<Applying>>();
  endpoints["friend/reject"] = Answers<End<Pending>>();
  endpoints["friend/remove"] = Answers<End<Approved>>();
  endpoints["friend/autoApproval/update"] = Answers<UpdateAutoApproval>();
  endpoints["friend/getQuestFriendList"] = Answers<GetQuestFriendList>();
}
