#include "game/social/friend_manager.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/core/record_changes.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/notify_tween.h"
#include "game/master/consts.h"
#include "game/net/api_client.h"
#include "game/player/item_manager.h"
#include "game/player/outbox.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/social/friend_errors.h"

namespace {

constexpr Call<GetFriendDataResponse> FriendData{"friend", "getFriendData", FriendErrors},
    FriendDataAgain{"friend", "getFriendData", {}, 0, Caller::Game};
constexpr Call<GetFriendDataResponse> AutoSearch{"friend", "search/auto", FriendErrors, NoMerge};
constexpr Call<FriendSearchResponse> IdSearch{"displayid", "search", FriendErrors};
// Quiet, so that the lists are restored before the player reads the error.
constexpr Call<FriendChangeResponse> ApplyCall{"friend", "apply", {}, Quiet};
constexpr Call<FriendChangeResponse> ApproveCall{"friend", "approve", {}, Quiet};
constexpr Call<GetQuestFriendResponse> QuestFriends{"friend", "getQuestFriendList", FriendErrors};

FriendStatusModel* OwnStatus() {
  auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->Friend ? &*info->Friend : nullptr;
}

std::vector<FriendModel> Those(std::vector<FriendModel> all, FriendStatus status) {
  std::erase_if(all, [=](const FriendModel& one) { return one.Status != status; });
  return all;
}

Task<bool> Explain(int status) {
  if (status != Status::Success) co_await ShowError(status, FriendErrors);
  co_return status == Status::Success;
}

FriendModel CreateForSearched(const UserCacheModel& player) {
  auto card = FavoriteCharacterOf(player);
  return {.UserCd = player.Id,
          .UserName = player.UserName,
          .LastLoginDate = player.LastLoginDate,
          .FavoriteCharacter = card ? std::make_shared<UserCharacterModel>(std::move(*card)) : nullptr,
          .Level = player.Level,
          .Status = FriendStatus::Searched};
}
std::vector<FriendModel> CreateForSearched(const std::vector<UserCacheModel>& players) {
  std::vector<FriendModel> found;
  for (const UserCacheModel& player : players) found.push_back(CreateForSearched(player));
  return found;
}

}  // namespace

extern constexpr OutboxEntry AutoApprovalEntry{
    "friend", {"friend", "autoApproval/update", FriendErrors}, [](const Params& value) {
      if (OwnStatus()) OwnStatus()->EnabledAutoApproval = value.at(0).Value == "1";
    }};

std::optional<MarkedText> TextOfMedals(const FriendCoinModel& coin) {
  const int friends = coin.HelpedFriendCount, guests = coin.HelperGuestCount;
  if (coin.DepositAmount == 0 || (friends < 1 && guests < 1)) return std::nullopt;
  const std::string who = friends > 0 && guests > 0 ? Format("{0}人の仲間と\n{1}人のゲスト", friends, guests)
                          : friends > 0             ? Format("{0}人の仲間", friends)
                                                    : Format("{0}人のゲスト", guests);
  return Markup("{0}の助っ人をしました。\n\n{1}<color=red>{2}</color>枚獲得!", who,
                ItemMap.OrFirst(ItemConst::FriendMedal).ItemName, coin.DepositAmount);
}

void FriendList::Replace(std::vector<FriendModel> by) {
  _all = std::move(by);
  RecordChanged();
}

void FriendList::Add(const std::vector<FriendModel>& news) {
  const std::size_t before = _all.size();
  for (const FriendModel& one : news) {
    if (!FindBy(_all, &FriendModel::UserCd, one.UserCd)) _all.push_back(one);
  }
  if (_all.size() != before) RecordChanged();
}

std::vector<FriendModel> FriendList::Cut(const std::vector<std::string>& userCds) {
  const auto cut = std::ranges::stable_partition(
      _all, [&](const FriendModel& one) { return std::ranges::count(userCds, one.UserCd) == 0; });
  std::vector<FriendModel> gone(cut.begin(), cut.end());
  _all.erase(cut.begin(), cut.end());
  if (!gone.empty()) RecordChanged();
  return gone;
}

int FriendManager::FriendMaxCount() const {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->LimitCount ? info->LimitCount->Friend : 0;
}

int FriendManager::FriendMedalAmount() const { return OwnStatus() ? OwnStatus()->Coin.Amount : 0; }
bool FriendManager::HasDeposit() const { return OwnStatus() && OwnStatus()->Coin.DepositAmount > 0; }
bool FriendManager::IsAutoApproval() const { return OwnStatus() && OwnStatus()->EnabledAutoApproval; }

bool FriendManager::CanSendFriendRequest() const {
  const int limit = FriendRequestLimitCount();
  return Friends.Count() < limit && ApplyingFriends.Count() < limit;
}

bool FriendManager::IsFriend(std::string_view userCd) const {
  return !userCd.empty() && FindBy(Friends.All(), &FriendModel::UserCd, userCd);
}

Task<bool> FriendManager::GetFriendData() {
  const auto answer = co_await Busy(Send(FriendData));
  if (!answer) co_return false;
  TakeLists(answer->Friends);
  TakeNews(*answer);
  SearchedFriends.Replace(CreateForSearched(answer->SearchedUser));
  co_return true;
}

Task<> FriendManager::CountFriends() {
  const auto answer = co_await Busy(Send(FriendData, {{"count", 1}}));
  if (!answer) co_return;
  TakeLists(answer->Friends);
  TakeNews(*answer);  // an older server sends them all the same
}

Task<bool> FriendManager::LookAgain() {
  const auto answer = co_await Send(FriendDataAgain);
  if (!answer) co_return false;
  const auto held = [this](const FriendModel& one) {
    const FriendList& list = one.Status == FriendStatus::Approved   ? Friends
                             : one.Status == FriendStatus::Applying ? ApplyingFriends
                                                                    : PendingFriends;
    return FindBy(list.All(), &FriendModel::UserCd, one.UserCd);
  };
  const int known = Friends.Count() + ApplyingFriends.Count() + PendingFriends.Count();
  std::vector<FriendModel> all = answer->Friends;
  // The rows are sorted by the last login. While the players are the same, the old dates keep the rows in their places.
  if (std::ssize(all) == known && std::ranges::all_of(all, held)) {
    for (FriendModel& one : all) one.LastLoginDate = held(one)->LastLoginDate;
  }
  TakeLists(all);
  TakeNews(*answer);
  co_return true;
}

void FriendManager::TakeLists(const std::vector<FriendModel>& all) {
  Friends.Replace(Those(all, FriendStatus::Approved));
  ApplyingFriends.Replace(Those(all, FriendStatus::Applying));
  PendingFriends.Replace(Those(all, FriendStatus::Pending));
}

void FriendManager::TakeNews(const GetFriendDataResponse& answer) {
  IsLoaded = true;
  if (const auto& received = answer.ReceiveFriendCoinResult; received && OwnStatus()) {
    FriendCoinModel coin = OwnStatus()->Coin;
    coin.DepositAmount = received->AfterFriendCoinAmount - received->BeforeFriendCoinAmount;
    if (const auto medals = TextOfMedals(coin)) _medals = medals;
  }
  _news.insert(_news.end(), answer.NewFriendUserCds.begin(), answer.NewFriendUserCds.end());
}

Task<> FriendManager::TellMedals() {
  if (const auto medals = std::exchange(_medals, {}))
    co_await Tell(ItemMap.OrFirst(ItemConst::FriendMedal).ItemName, *medals, "OK");
}

Task<bool> FriendManager::Apply(Codes userCds, bool fromUserSearchList) {
  const auto cut = SearchedFriends.Cut(userCds);
  const auto answer = co_await Send(ApplyCall, {{"userCds", Join(userCds, ",")}});
  if (!answer) {
    SearchedFriends.Add(cut);
    co_return co_await Explain(answer.Status);
  }
  // Players who accept at once are friends now. No request is left in either direction.
  const auto approved = Those(answer->Friends, FriendStatus::Approved);
  Codes codes;
  for (const FriendModel& one : approved) codes.push_back(one.UserCd);
  ApplyingFriends.Cut(codes);
  PendingFriends.Cut(codes);
  ApplyingFriends.Add(Those(answer->Friends, FriendStatus::Applying));
  Friends.Add(approved);
  if (fromUserSearchList && SearchedFriends.Count() == 0) Run(SearchAuto());
  co_return true;
}

// Requests may be sent faster than the notices are read. Then only the newest one is shown next.
void FriendManager::TellRequest(std::string_view name) {
  _request = Format("{0}に申請しました", name);
  if (!_telling.Running()) _telling = TellRequests();
}
Task<> FriendManager::TellRequests() {
  while (!_request.empty()) co_await Notify(std::exchange(_request, {}));
}

Task<bool> FriendManager::Approve(Codes userCds) {
  const auto cut = PendingFriends.Cut(userCds);
  const auto answer = co_await Send(ApproveCall, {{"userCds", Join(userCds, ",")}});
  PendingFriends.Cut(userCds);  // LookAgain may have restored them during the call
  if (answer)
    Friends.Add(Those(answer->Friends, FriendStatus::Approved));
  else
    PendingFriends.Add(cut);
  co_return co_await Explain(answer.Status);
}

Task<bool> FriendManager::End(FriendList* list, const char* function, Codes userCds) {
  const auto cut = list->Cut(userCds);
  const Call<FriendChangeResponse> call{"friend", function, {}, Quiet};
  const auto answer = co_await Send(call, {{"userCds", Join(userCds, ",")}});
  list->Cut(userCds);
  if (answer)
    Friends.Add(Those(answer->Friends, FriendStatus::Approved));  // the other player has accepted meanwhile
  else
    list->Add(cut);
  co_return co_await Explain(answer.Status);
}
Task<bool> FriendManager::Cancel(Codes userCds) { return End(&ApplyingFriends, "cancel", std::move(userCds)); }
Task<bool> FriendManager::Reject(Codes userCds) { return End(&PendingFriends, "reject", std::move(userCds)); }
Task<bool> FriendManager::Remove(Codes userCds) { return End(&Friends, "remove", std::move(userCds)); }

void FriendManager::ChangeAutoApproval(bool enable) {
  if (!OwnStatus()) return;
  OwnStatus()->EnabledAutoApproval = enable;
  App::Get<Outbox>().Put(AutoApprovalEntry, {{"enabledAutoApproval", int(enable)}});
}

Task<std::optional<bool>> FriendManager::SearchUser(std::string displayId) {
  const auto answer = co_await Send(IdSearch, {{"displayId", displayId}});
  if (!answer) co_return std::nullopt;
  if (answer->SearchedUserCache) SearchedFriends.Replace({CreateForSearched(*answer->SearchedUserCache)});
  co_return answer->SearchedUserCache.has_value();
}

Task<bool> FriendManager::SearchAuto() {
  const auto answer = co_await Send(AutoSearch);
  if (answer) SearchedFriends.Replace(CreateForSearched(answer->SearchedUser));
  co_return bool(answer);
}

Task<std::vector<QuestFriendModel>> FriendManager::GetQuestFriendList() {
  const auto answer = co_await Send(QuestFriends);
  if (!answer) co_return {};
  auto friends = answer->Friends;
  std::erase_if(friends, [](const QuestFriendModel& one) { return !one.FavoriteCharacter; });
  co_return friends;
}

void FriendManager::Reset() {
  IsLoaded = false;
  _news.clear();
  _medals.reset();
  _request.clear();
  for (FriendList* list : {&Friends, &ApplyingFriends, &PendingFriends, &SearchedFriends}) list->Replace({});
}
