// Cards in training: the area, the end, and the price of ending it early.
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
  const UserTrainingModel* In(int trainingAreaId) const;  // null when the area is free

  Task<Answer<TrainingStartResponse>> Start(int trainingAreaId, std::string characterCd);
  // Ends a training. `skipCostId`: the item that pays for ending it early; 0: it has ended by itself.
  Task<Answer<UserResponse>> End(int trainingAreaId, int skipCostId = 0);

  Task<> LoadUserData(Caller by) override;
  void Reset() override { _models.clear(); }

 private:
  std::vector<UserTrainingModel> _models;
};

// ---- the rules, which the server shares

// Whether the area is listed: it is open, or a card is training there.
bool IsDisplayable(const TrainingModel& place, bool isInUse, bool isTutorialOver);
// Some areas open with the last episode of a story. `isCleared` answers for an episode's id.
bool IsLocked(const TrainingModel& place, const std::function<bool(int)>& isCleared);
// The experience that a card gets there, with the campaigns of the day. Their rates are added up.
int TrainingExpOf(const TrainingModel& place, const UserLibraryModel& library);  // `library`: of the card's owner
// What a start takes; empty for a place that costs nothing.
Contents CostOf(const TrainingModel& place);
int GetCurrentSkipCount(const TrainingSkipModel& skips);  // today
// The price of the hours that are left: `each` for every two of them, at least once.
int GetSkipCostCount(int each, std::string_view completeDate);
int TrainingSkipMaxCount();
