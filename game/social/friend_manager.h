// The player's friends, the requests in both directions, and the results of a search. Changes show at once, and are
// undone when the server refuses them.
#pragma once
#include "engine/base/format.h"
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/player/friend_status_model.h"
#include "game/social/friend_models.h"

// One of the four lists.
class FriendList {
 public:
  const std::vector<FriendModel>& All() const { return _all; }
  int Count() const { return int(_all.size()); }

  void Replace(std::vector<FriendModel> by);
  void Add(const std::vector<FriendModel>& news);  // those that are not in it yet
  std::vector<FriendModel> Cut(const std::vector<std::string>& userCds);

 private:
  std::vector<FriendModel> _all;
};

class FriendManager : public FeatureManager {
  using Codes = std::vector<std::string>;

 public:
  FriendList Friends, ApplyingFriends, PendingFriends, SearchedFriends;

  int FriendMaxCount() const;
  int FriendMedalAmount() const;
  bool HasDeposit() const;  // of coins that friends have brought
  bool IsAutoApproval() const;
  bool CanSendFriendRequest() const;
  bool IsFriend(std::string_view userCd) const;

  // Gets all lists. New friends and medals are kept until the friend screen takes them.
  Task<bool> GetFriendData();
  Task<> CountFriends();  // gets the lists without these news
  // Gets the lists again in the background. The rows keep their places unless a player was added or removed.
  Task<bool> LookAgain();
  Codes TakeNewFriends() { return std::exchange(_news, {}); }
  Task<> TellMedals();  // earned by the player's fighter while it helped others
  // Sends requests. When the list of suggestions is empty afterwards, gets new ones.
  Task<bool> Apply(Codes userCds, bool fromUserSearchList);
  void TellRequest(std::string_view name);
  Task<bool> Approve(Codes userCds);
  Task<bool> Cancel(Codes userCds);  // a request of the player
  Task<bool> Reject(Codes userCds);
  Task<bool> Remove(Codes userCds);
  void ChangeAutoApproval(bool enable);
  Task<std::optional<bool>> SearchUser(
      std::string displayId);  // whether the player exists; nothing when the call fails
  Task<bool> SearchAuto();
  // The players who lend a fighter for a quest, with that card.
  Task<std::vector<QuestFriendModel>> GetQuestFriendList();

  bool IsLoaded = false;
  void Reset() override;

 private:
  void TakeLists(const std::vector<FriendModel>& all);
  void TakeNews(const GetFriendDataResponse& answer);
  Task<bool> End(FriendList* list, const char* function, Codes userCds);
  Task<> TellRequests();
  Codes _news;
  std::optional<MarkedText> _medals;
  std::string _request;  // the notice that is shown next
  TaskSlot _telling;
};

// "2人の仲間の助っ人をしました。…"; nothing when the player's fighter has helped no player.
std::optional<MarkedText> TextOfMedals(const FriendCoinModel& coin);
