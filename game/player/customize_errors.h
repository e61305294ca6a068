// What goes wrong when the home screen is furnished.
#pragma once
#include "game/core/errors.h"
#include "game/core/status.h"

inline constexpr ErrorRow CustomizeErrors[] = {
    {Status::CustomizeItemNotFound, "アイテム所持エラー", "カスタマイズアイテムがありません。"},
};
