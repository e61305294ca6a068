// Cards that are away to train: where, until when, and what it costs to have one back at once.
#pragma once
#include "game/core/feature_manager.h"
#include "game/master/player_rows.h"
#include "game/net/call.h"
#include "game/player/contents.h"
#include "game/player/user_library_model.h"
#include "game/player/user_response.h"
#include "game/player/user_training_model.h"

struct TrainingResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<UserTrainingModel>, Trainings, "trainings"))
};
struct TrainingStartResponse : UserResponse {
  RECORD_OF(UserResponse, (UserTrainingModel, Training, "training"))
};

class TrainingManager : public FeatureManager {
 public:
  TrainingManager();
  const std::vector<UserTrainingModel>& Models() const { return _models; }
  const UserTrainingModel* In(int trainingAreaId) const;  // null when nobody is there

  Task<Answer<TrainingStartResponse>> Start(int trainingAreaId, std::string characterCd);
  // Brings the card home. What is paid to skip the rest is an item's id; 0: nothing, the time is over.
  Task<Answer<UserResponse>> End(int trainingAreaId, int skipCostId = 0);

  Task<> LoadUserData(Caller by) override;
  void Reset() override { _models.clear(); }

 private:
  void MarkCards();
  std::vector<UserTrainingModel> _models;
};

// ---- the rules, which the server shares

// Whether the place can be chosen, or shows because somebody is there.
bool IsDisplayable(const TrainingModel& place, bool isInUse, bool isTutorialOver);
// Some places open with the last episode of a story. `isCleared` knows the episodes.
bool IsLocked(const TrainingModel& place, const std::function<bool(int)>& isCleared);
// What a card learns there, with the campaigns of the day: their rates are added up.
int TrainingExpOf(const TrainingModel& place, const UserLibraryModel& library);  // of whom it is for
// What a start takes; empty for a place that costs nothing.
Contents CostOf(const TrainingModel& place);
int GetCurrentSkipCount(const TrainingSkipModel& skips);  // today
// The price of the hours that are left: `each` for every two of them, at least once.
int GetSkipCostCount(int each, std::string_view completeDate);
int TrainingSkipMaxCount();
