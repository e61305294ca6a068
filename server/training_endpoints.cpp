// Training: cards gain experience over time, also while the player is away.
#include <algorithm>

#include "game/character/training_manager.h"
#include "game/core/collections.h"
#include "game/core/server_timer.h"
#include "game/enums/tutorial_enums.h"
#include "game/master/reward_rows.h"
#include "game/quest/quest_rules.h"
#include "server/gifts.h"

namespace {

TrainingResponse Load(CallContext& context) {
  TrainingResponse answer;
  answer.Trainings = context.Player.Trainings;
  return answer;
}

TrainingStartResponse Start(CallContext& context) {
  Account& player = context.Player;
  const TrainingModel* place = FindBy(TrainingMasters, &TrainingModel::TrainingAreaId, context.Int("training_area_id"));
  const auto card = context.Card(context.Text("characterCd"));
  const bool isTutorialOver = player.Info.TutorialStep == TutorialConst::FinishStep;
  const bool isOpen = place && IsDisplayable(*place, false, isTutorialOver) &&
                      !IsLocked(*place, [&](int episode) { return IsCleared(player.Quests, episode); });
  if (!isOpen) return context.Refuse(Status::TRAINING_INVALID_TRAINING_AREA_ID);
  if (!card || card->IsLevelMax()) {
    return context.Refuse(Status::TRAINING_START_INVALID_PARAMETER);
  }
  const bool isTaken = std::ranges::any_of(player.Trainings, [&](const UserTrainingModel& one) {
    return one.TrainingAreaId == place->TrainingAreaId || one.CharacterCd == card->ObjectCd;
  });
  if (isTaken) return context.Refuse(Status::ALREADY_TRAINING);
  TrainingStartResponse answer;
  for (const ContentContextModel& price : CostOf(*place)) {
    if (!Pay(context, price, answer)) return context.Refuse(Status::NotEnoughItem);
  }
  const auto end = Now() + std::chrono::minutes(place->WaitingTime);
  answer.Training = {place->TrainingAreaId, card->ObjectCd, FormatDate(end, ServerDateFormat),
                     TrainingExpOf(*place, player.Library)};
  player.Trainings.push_back(answer.Training);
  return answer;
}

// The price depends on the remaining hours on the server's clock, not on the client's.
bool PaySkip(CallContext& context, const TrainingModel& place, const std::string& completeDate, UserResponse& answer) {
  TrainingSkipModel skips = context.Player.Info.Training.value_or(TrainingSkipModel());
  skips.Current = GetCurrentSkipCount(skips) + 1;
  const int paidWith = context.Int("skipCostId");
  const bool isGem = paidWith == ItemConst::FreeGemId;
  if (skips.Current > TrainingSkipMaxCount() || (!isGem && (paidWith != place.SkipCostId || paidWith <= 0)))
    return false;
  const int price = GetSkipCostCount(isGem ? place.SkipGemCount : place.SkipCostCount, completeDate);
  if (!Pay(context, {ContentType::Item, paidWith, price}, answer)) return false;
  skips.LastSkipDate = ServerDate();
  context.Player.Info.Training = skips;
  return true;
}

UserResponse End(CallContext& context) {
  Account& player = context.Player;
  const int area = context.Int("training_area_id");
  const auto training = std::ranges::find(player.Trainings, area, &UserTrainingModel::TrainingAreaId);
  const TrainingModel* place = FindBy(TrainingMasters, &TrainingModel::TrainingAreaId, area);
  if (training == player.Trainings.end() || !place) return context.Refuse(Status::TRAINING_NOT_FOUND_DATA);
  UserResponse answer;
  // The client rounds to seconds and may ask up to a second too early.
  const bool isOver = App::Get<ServerTimer>().GetRestTime(training->CompleteDate) < std::chrono::seconds(1);
  if (!isOver && !PaySkip(context, *place, training->CompleteDate, answer)) {
    return context.Refuse(Status::TRAINING_UNABLE_COMPLETE);
  }
  if (const auto card = context.Card(training->CharacterCd)) {
    const int exp = training->Exp > 0 ? training->Exp : TrainingExpOf(*place, player.Library);
    card->Level = card->GetTrainingNextLevel(exp);
    card->Exp += exp;
    answer.Characters = Diff<UserCharacterModel>{.Updated = {{card}}};
  }
  player.Trainings.erase(training);
  return answer;
}

}  // namespace

void AddTrainingEndpoints(Endpoints& endpoints) {
  endpoints["training/getUserData"] = Answers<Load>();
  endpoints["character/training/start"] = Answers<Start>();
  endpoints["character/training/end"] = Answers<End>();
}
