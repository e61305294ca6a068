// The errors of the calls that change the home screen.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow CustomizeErrors[] = {
    {Status::CustomizeItemNotFound, "アイテム所持エラー", "カスタマイズアイテムがありません。"},
};
