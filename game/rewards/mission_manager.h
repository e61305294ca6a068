// The player's missions, their progress and their rewards.
#pragma once
#include "engine/base/date.h"
#include "game/core/feature_manager.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/rewards/present_manager.h"

struct UserMissionElement {
  RECORD((int, MissionId, "id"), (int, Count, "count"), (std::string, RewardReceivableDate, "receivable"),
         (MissionEnums::MissionButtonType, ButtonType, "button"))

  const MissionModel* Master() const;  // null when neither table has it
  int CompleteCount() const;
  std::string Warning() const;  // the time that is left; may be empty
};

struct UserMissionGroup {
  RECORD((int, MissionGroupId, "groupId"), (int, Achieved, "achieved"),
         (std::vector<UserMissionElement>, Elements, "elements"), (int, isReleased, "released"),
         (int, ShopId, "shopId"))  // the product that unlocks the group; 0: none
  bool IsReleased() const { return isReleased == 1; }
};

struct UserMissionModel : UserResponse {
  RECORD_OF(UserResponse, (::Presents, Presents, "presents"),  // rewards that were sent to the present box
            (std::vector<UserMissionGroup>, UserMissionGroups, "missions"))

  const UserMissionGroup* Group(int missionGroupId) const;  // null when there is none
  std::vector<int> FilterReceivableMissionIds() const;      // of all groups
  // Marks the missions as received and moves them to the end of their groups.
  void OnReceivedToMutateModels(const std::vector<int>& missionIds);
};

class MissionManager : public FeatureManager {
 public:
  const UserMissionModel& Missions() const { return _missions; }

  Task<> LoadUserData(Caller by) override;
  Task<bool> LoadUserDataOnDemand();
  enum class Receipt { Done, Outdated, Failed };  // Outdated: the missions have changed on the server
  Task<Receipt> ReceiveMissionReward(std::vector<int> missionIds);
  void Reset() override { _missions = {}; }

 private:
  UserMissionModel _missions;
};

// The term of a group's missions. Those of an event have its period. Empty when there is no limit.
struct MissionTerm {
  std::string ReleaseAt, CloseAt;
};
MissionTerm TermOf(const MissionGroupModel& group);
const QuestSeriesModel& EventOf(const MissionModel& mission);
// The end of missions that are limited to the first hours of their term.
std::optional<DateTime> DeadlineOf(const MissionModel& mission);
// The text of a mission with its placeholders filled in.
std::string MissionDescriptionToString(const MissionModel& mission);
// The groups that are unlocked by winning a story.
std::vector<const MissionGroupModel*> GetLiberatedMissionModels(int questStoryId);
