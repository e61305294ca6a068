// What goes wrong when a card is sent to train.
#pragma once
#include "game/core/errors.h"

inline constexpr ErrorRow TrainingErrors[] = {
    {21001, "", "データの取得に失敗しました。"},       {21002, "", "不正なデータが検出されました。"},
    {21003, "", "データの取得に失敗しました。", true}, {21004, "", "予期せぬエラーが発生しました。", true},
    {21005, "", "予期せぬエラーが発生しました。"},     {21006, "", "予期せぬエラーが発生しました。"},
};
