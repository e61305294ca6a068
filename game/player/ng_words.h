// What nobody may write, and what is no name.
#pragma once
#include <algorithm>
#include <string_view>

#include "game/master/player_rows.h"

inline bool IsNgWord(std::string_view text) {
  return std::ranges::any_of(NgWordMasters, [&](const NgWordModel& row) { return text.find(row.Word) != text.npos; });
}

// Nothing to see on it but white space, Japanese or not.
inline bool IsBlank(std::string_view text) {
  constexpr std::string_view wide = "　";
  while (!text.empty()) {
    const bool isWide = text.starts_with(wide);
    if (!isWide && std::string_view(" \t\r\n").find(text[0]) == text.npos) return false;
    text.remove_prefix(isWide ? wide.size() : 1);
  }
  return true;
}

// One line with something to see on it.
inline bool IsName(std::string_view text) {
  const auto isControl = [](unsigned char letter) { return letter < ' ' || letter == 0x7F; };
  return !IsBlank(text) && std::ranges::none_of(text, isControl);
}
