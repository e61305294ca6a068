// The player's friends, the requests in both directions, and whom a search has found. What the player does shows at
// once; when the server refuses it, those concerned come back.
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

  // Gets all lists. What they tell as new waits until the friends' screen takes it.
  Task<bool> GetFriendData();
  // What others have done meanwhile. As long as nobody comes or goes, all keep their places under the player's finger.
  Task<bool> LookAgain();
  Codes TakeNewFriends() { return std::exchange(_news, {}); }
  Task<> TellMedals();  // that others have earned for the player meanwhile
  // Asks for friendship. Once all suggestions were asked, there are new ones.
  Task<bool> Apply(Codes userCds, bool fromUserSearchList);
  void TellRequest(std::string_view name);
  Task<bool> Approve(Codes userCds);
  Task<bool> Cancel(Codes userCds);  // a request of the player
  Task<bool> Reject(Codes userCds);
  Task<bool> Remove(Codes userCds);
  void ChangeAutoApproval(bool enable);
  Task<std::optional<bool>> SearchUser(std::string displayId);  // whether there is one; nothing when it failed
  Task<bool> SearchAuto();
  // Those who would lend a fighter, as it fights.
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
  std::string _request;  // that is still to be told
  TaskSlot _telling;
};

// "2人の仲間の助っ人をしました。…": nothing when nobody has asked the player's fighter for help.
std::optional<MarkedText> TextOfMedals(const FriendCoinModel& coin);
