#include "engine/base/letters.h"

#include <glib.h>

#include <algorithm>

#include "engine/base/format.h"

namespace {

// The code point, or 0 when the bytes are not exactly one valid UTF-8 character.
gunichar CodeOf(std::string_view letter) {
  const gunichar code = g_utf8_get_char_validated(letter.data(), gssize(letter.size()));
  return code >= 0x80000000 || g_unichar_to_utf8(code, nullptr) != int(letter.size()) ? 0 : code;
}

bool IsSeen(std::string_view letter) {
  constexpr gunichar fillers[] = {0x115F, 0x1160, 0x2800, 0x3164, 0xFFA0};  // letters that are drawn as blanks
  const gunichar code = CodeOf(letter);
  return g_unichar_isgraph(code) && !g_unichar_iszerowidth(code) &&
         std::ranges::find(fillers, code) == std::end(fillers);
}

}  // namespace

bool IsHidden(std::string_view letter) {
  constexpr gunichar nonJoiner = 0x200C, joiner = 0x200D, firstTag = 0xE0020;
  const gunichar code = CodeOf(letter);
  const GUnicodeType type = g_unichar_type(code);
  return type == G_UNICODE_CONTROL || type == G_UNICODE_LINE_SEPARATOR || type == G_UNICODE_PARAGRAPH_SEPARATOR ||
         (type == G_UNICODE_FORMAT && code != nonJoiner && code != joiner && code < firstTag);
}

bool IsBlank(std::string_view text) { return std::ranges::none_of(LettersOf(text), IsSeen); }

bool IsWhole(std::string_view text) { return g_utf8_validate(text.data(), gssize(text.size()), nullptr); }

std::string HalfWidth(std::string_view text) {
  constexpr gunichar first = 0xFF01, last = 0xFF5E, toAscii = 0xFF01 - '!';
  std::string narrow;
  for (const std::string_view letter : LettersOf(text)) {
    const gunichar code = CodeOf(letter);
    if (letter == "　")
      narrow += ' ';
    else if (letter == "ー" || letter == "−")  // what the dash key types in a Japanese input method
      narrow += '-';
    else if (code >= first && code <= last)
      narrow += char(code - toAscii);
    else
      narrow += letter;
  }
  return narrow;
}
