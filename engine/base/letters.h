// Which characters can be seen, in any script.
#pragma once
#include <string>
#include <string_view>

// Whether one of LettersOf() is invisible: a control character, a line break or broken UTF-8. Joiners and selectors
// inside an emoji belong to it and do not count.
bool IsHidden(std::string_view letter);
bool IsBlank(std::string_view text);  // it has no visible character
bool IsWhole(std::string_view text);  // it is valid UTF-8
std::string HalfWidth(
    std::string_view text);  // "Ｈ４２７" becomes "H427": letters, digits and signs that exist in ASCII
