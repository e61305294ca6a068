// What goes wrong when the home screen is furnished.
#pragma once
#include "game/net/errors.h"
#include "game/net/status.h"

inline constexpr ErrorRow CustomizeErrors[] = {
    {Status::CustomizeItemNotFound, "アイテム所持エラー", "カスタマイズアイテムがありません。"},
};
