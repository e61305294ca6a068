#pragma once

#include "engine/base/record.h"

// A card that is away at a training area.
struct UserTrainingModel {
  RECORD((int, TrainingAreaId, "training_area_id"), (std::string, CharacterCd, "characterCd"),
         (std::string, CompleteDate, "completeDate"), (int, Exp, "exp"))  // that was promised when it began
};

// How many trainings were skipped on the day of LastSkipDate.
struct TrainingSkipModel {
  RECORD((int, Current, "currentCount"), (std::string, LastSkipDate, "lastSkipDate"))
};
