// What nobody may write, and what is no name.
#pragma once
#include <algorithm>
#include <string_view>

#include "game/master/player_rows.h"

inline bool IsNgWord(std::string_view text) {
  return std::ranges::any_of(NgWordMasters, [&](const NgWordModel& row) { return text.find(row.Word) != text.npos; });
}

// One line with something to see on it.
inline bool IsName(std::string_view text) {
  bool isSeen = false;
  while (!text.empty()) {
    if (static_cast<unsigned char>(text[0]) < ' ' || text[0] == '\x7f') return false;
    const std::size_t blank = text.starts_with("　") ? std::string_view("　").size() : text[0] == ' ' ? 1 : 0;
    isSeen |= blank == 0;
    text.remove_prefix(std::max<std::size_t>(blank, 1));
  }
  return isSeen;
}
