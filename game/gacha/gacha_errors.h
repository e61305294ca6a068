// What goes wrong when cards are drawn.
#pragma once
#include "game/net/errors.h"

inline constexpr ErrorRow GachaErrors[] = {
    {18001, "入力データエラー", "データの取得に失敗しました。"},
    {18002, "有効期限エラー", "このガチャを利用できる期限が過ぎました"},
    {18003, "データ不整合", "不正なデータが検出されました。"},
    {18004, "システムエラー", "ガチャの実行に失敗しました。"},
};
