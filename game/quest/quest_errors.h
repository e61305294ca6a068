// Errors of the quest calls.
#pragma once
#include "game/core/errors.h"

inline constexpr ErrorRow QuestErrors[] = {
    {13007, "ランキングがありません", "対象クエストではランキングは集計しておりません。"},
};
