// Errors when cards are drawn.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow GachaErrors[] = {
    {Status::GACHA_INVALID_PARAMETER, "入力データエラー", "データの取得に失敗しました。"},
    {Status::GACHA_EXPIRED, "有効期限エラー", "このガチャを利用できる期限が過ぎました"},
    {Status::GACHA_FAILED_CONVERT_CONTEXT, "データ不整合", "不正なデータが検出されました。"},
    {Status::GACHA_FAILED_PLAY, "システムエラー", "ガチャの実行に失敗しました。"},
};
