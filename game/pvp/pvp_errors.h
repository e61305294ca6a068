// The errors of the league, battleship and exhibition calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow PvpErrors[] = {
    {Status::NotFoundBattleSession, "", ""},  // it was settled meanwhile; the league's screen tells the result
    {Status::LEAGUE_SEASON_ENDED, "蒼穹闘技祭期限終了エラー", "現在、蒼穹闘技祭の開催期間外です。"},
    {Status::DurationError, "バトルターム外", "現在バトルターム外です"},
    {Status::LEAGUE_NOT_RELEASED, "蒼穹闘技祭未解放エラー", "蒼穹闘技祭の開放条件を満たしていません。"},
    {Status::LAST_SEASON_NOT_FOUND, "システムエラー", "システムエラーが発生しました。\nタイトル画面に戻ります。", true},
    {Status::PVP_NOT_FOUND_ROOM, "システムエラー", "システムエラーが発生しました。\nタイトル画面に戻ります。", true},
};
