// What goes wrong when the home screen is furnished.
#pragma once
#include "game/net/errors.h"

inline constexpr ErrorRow CustomizeErrors[] = {
    {30001, "アイテム所持エラー", "カスタマイズアイテムがありません。"},
};
