// Errors of the quest calls.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow QuestErrors[] = {
    {Status::QuestRankingNotExisted, "ランキングがありません", "対象クエストではランキングは集計しておりません。"},
};
