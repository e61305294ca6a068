// Tests for forbidden words and for valid names.
#pragma once
#include <algorithm>
#include <string_view>

#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "game/master/player_rows.h"

inline bool IsNgWord(std::string_view text) {
  return std::ranges::any_of(NgWordMasters, [&](const NgWordModel& row) { return text.find(row.Word) != text.npos; });
}

// One line with a visible character, and without characters that change the writing direction.
inline bool IsName(std::string_view text) { return !IsBlank(text) && std::ranges::none_of(LettersOf(text), IsHidden); }
