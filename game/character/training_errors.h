// The refusals of the training calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow TrainingErrors[] = {
    {Status::TRAINING_START_INVALID_PARAMETER, "", "データの取得に失敗しました。"},
    {Status::TRAINING_INVALID_TRAINING_AREA_ID, "", "不正なデータが検出されました。"},
    {Status::TRAINING_NOT_FOUND_DATA, "", "データの取得に失敗しました。", true},
    {Status::TRAINING_CAN_NOT_STARTED, "", "予期せぬエラーが発生しました。", true},
    {Status::ALREADY_TRAINING, "", "予期せぬエラーが発生しました。"},
    {Status::TRAINING_UNABLE_COMPLETE, "", "予期せぬエラーが発生しました。"},
};
