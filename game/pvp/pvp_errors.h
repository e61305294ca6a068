// What goes wrong in the leagues.
#pragma once
#include "game/net/errors.h"

inline constexpr ErrorRow PvpErrors[] = {
    {25001, "蒼穹闘技祭期限終了エラー", "現在、蒼穹闘技祭の開催期間外です。"},
    {25003, "蒼穹闘技祭未解放エラー", "蒼穹闘技祭の開放条件を満たしていません。"},
    {25010, "システムエラー", "システムエラーが発生しました。\nタイトル画面に戻ります。", true},
    {26002, "システムエラー", "システムエラーが発生しました。\nタイトル画面に戻ります。", true},
};
