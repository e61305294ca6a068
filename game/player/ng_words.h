// Words that nobody may write.
#pragma once
#include <algorithm>
#include <string_view>

#include "game/master/player_rows.h"

inline bool IsNgWord(std::string_view text) {
  return std::ranges::any_of(NgWordMasters, [&](const NgWordModel& row) { return text.find(row.Word) != text.npos; });
}
