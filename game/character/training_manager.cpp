#include "game/character/training_manager.h"

#include <algorithm>
#include <cmath>

#include "game/character/character_manager.h"
#include "game/character/training_errors.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/local_notifications.h"
#include "game/core/server_timer.h"
#include "game/master/consts.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/net/api_client.h"
#include "game/player/item_manager.h"
#include "game/player/library_rules.h"
#include "game/rewards/campaigns.h"

namespace {

constexpr Call<TrainingResponse> Load{"training", "getUserData", TrainingErrors, NoMerge};
constexpr Call<TrainingStartResponse> StartTraining{"character/training", "start", TrainingErrors};
constexpr Call<UserResponse> EndTraining{"character/training", "end", TrainingErrors};

LocalNotificationManager& Reminders() { return App::Get<LocalNotificationManager>(); }

}  // namespace

TrainingManager::TrainingManager() {
  App::Get<CharacterManager>().OnCharacterDeleted.Listen(this, [this](const std::vector<std::string>& codes) {
    std::erase_if(_models, [&](const auto& one) { return std::ranges::find(codes, one.CharacterCd) != codes.end(); });
  });
}

// The game goes on without them when the load fails.
Task<> TrainingManager::LoadUserData(Caller by) {
  const auto answer = co_await Send(Load.From(by));
  if (!answer) co_return;
  _models = answer->Trainings;
  for (const UserTrainingModel& one : _models) {
    Reminders().RegisterTrainingFinish(one.TrainingAreaId, one.CompleteDate);
  }
}

const UserTrainingModel* TrainingManager::In(int trainingAreaId) const {
  return FindBy(_models, &UserTrainingModel::TrainingAreaId, trainingAreaId);
}

Task<Answer<TrainingStartResponse>> TrainingManager::Start(int trainingAreaId, std::string characterCd) {
  const auto answer =
      co_await Send(StartTraining, {{"training_area_id", trainingAreaId}, {"characterCd", characterCd}});
  if (answer) {
    _models.push_back(answer->Training);
    Reminders().RegisterTrainingFinish(trainingAreaId, answer->Training.CompleteDate);
  }
  co_return answer;
}

Task<Answer<UserResponse>> TrainingManager::End(int trainingAreaId, int skipCostId) {
  const std::string paid = skipCostId == 0 ? "" : std::to_string(skipCostId);
  const auto answer = co_await Send(EndTraining, {{"training_area_id", trainingAreaId}, {"skipCostId", paid}});
  if (answer) {
    std::erase_if(_models, [&](const auto& one) { return one.TrainingAreaId == trainingAreaId; });
    Reminders().UnregisterTrainingFinish(trainingAreaId);
  }
  co_return answer;
}

// ---- rules

bool IsDisplayable(const TrainingModel& place, bool isInUse, bool isTutorialOver) {
  if (isInUse) return true;
  if (!isTutorialOver) return place.TrainingAreaId == 0;
  return place.TrainingAreaId != 0 && App::Get<ServerTimer>().IsValidityDateTime(place.ReleaseAt, place.CloseAt);
}

bool IsLocked(const TrainingModel& place, const std::function<bool(int)>& isCleared) {
  return place.OpenQuest >= 0 && std::ranges::any_of(QuestEpisodeMap, [&](const QuestEpModel& episode) {
           return episode.QuestStoryId == place.OpenQuest && !isCleared(episode.QuestEpId);
         });
}

int TrainingExpOf(const TrainingModel& place, const UserLibraryModel& library) {
  const int exp = Raise(place.Exp, RateOf(TrainingCampaigns(), CampaignEnums::Type::TrainingExpUp));
  return Raise(exp, BonusRate(library, LibraryEnums::BonusType::TrainingExpGainRateUp));
}

Contents CostOf(const TrainingModel& place) {
  Contents cost;
  if (place.TicketId >= 0 && place.TicketCount > 0)
    cost.push_back({ContentType::Item, place.TicketId, place.TicketCount});
  if (place.MoneyCount > 0) cost.push_back({ContentType::Item, ItemConst::MarkaId, place.MoneyCount});
  return cost;
}

int GetCurrentSkipCount(const TrainingSkipModel& skips) {
  const auto& timer = App::Get<ServerTimer>();
  return skips.LastSkipDate.empty() || timer.IsToday(timer.Parse(skips.LastSkipDate)) ? skips.Current : 0;
}

int GetSkipCostCount(int each, std::string_view completeDate) {
  const auto left = std::chrono::duration_cast<std::chrono::seconds>(App::Get<ServerTimer>().GetRestTime(completeDate));
  if (left.count() <= 0) return 0;
  const auto hours = std::max<std::int64_t>(left.count() / 3600, 1);
  const int unit = std::max(TrainingSkipHoursFraction(), 1);
  return each * int((hours + unit - 1) / unit);
}

int TrainingSkipMaxCount() { return ConstOr("training_skip_max_count", 0); }
