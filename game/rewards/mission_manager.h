// The player's missions: how far each has come, and the rewards that wait.
#pragma once
#include "engine/base/date.h"
#include "game/core/feature_manager.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/rewards/present_manager.h"

struct UserMissionElement {
  RECORD((int, MissionId, "id"), (int, Count, "count"), (std::string, RewardReceivableDate, "receivable"),
         (MissionEnums::MissionButtonType, ButtonType, "button"))

  const MissionModel* Master() const;  // a mission of a league too; null when nobody knows it
  int CompleteCount() const;
  std::string Warning() const;  // until when it can be done or received; or empty
};

struct UserMissionGroup {
  RECORD((int, MissionGroupId, "groupId"), (int, Achieved, "achieved"),
         (std::vector<UserMissionElement>, Elements, "elements"), (int, isReleased, "released"),
         (int, ShopId, "shopId"))  // above 0: the product that opens the group
  bool IsReleased() const { return isReleased == 1; }
};

struct UserMissionModel : UserResponse {
  RECORD_OF(UserResponse, (::Presents, Presents, "presents"),  // what a receipt sent to the present box
            (std::vector<UserMissionGroup>, UserMissionGroups, "missions"))

  const UserMissionGroup* Group(int missionGroupId) const;  // or null
  std::vector<int> FilterReceivableMissionIds() const;      // of all groups
  // Marks them as received; in their groups, what is over goes to the end.
  void OnReceivedToMutateModels(const std::vector<int>& missionIds);
};

class MissionManager : public FeatureManager {
 public:
  const UserMissionModel& Missions() const { return _missions; }

  Task<> LoadUserData(Caller by) override;
  Task<bool> LoadUserDataOnDemand();
  enum class Receipt { Done, Outdated, Failed };  // outdated: the missions have changed meanwhile
  Task<Receipt> ReceiveMissionReward(std::vector<int> missionIds);
  void Reset() override { _missions = {}; }

 private:
  UserMissionModel _missions;
};

// From when to when the missions of a group can be done: those of an event as long as it takes place. Or empty.
struct MissionTerm {
  std::string ReleaseAt, CloseAt;
};
MissionTerm TermOf(const MissionGroupModel& group);
const QuestSeriesModel& EventOf(const MissionModel& mission);
// Some must be done within the first hours of that term.
std::optional<DateTime> DeadlineOf(const MissionModel& mission);
// The text of a mission with its numbers and names.
std::string MissionDescriptionToString(const MissionModel& mission);
// The groups that a cleared story opens.
std::vector<const MissionGroupModel*> GetLiberatedMissionModels(int questStoryId);
