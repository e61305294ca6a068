// What one sees of letters, whatever script they come from.
#pragma once
#include <string>
#include <string_view>

// For one of LettersOf(): it steers or breaks the text and shows nothing, or it is broken itself. What joins emoji and
// picks their form is part of them.
bool IsHidden(std::string_view letter);
bool IsBlank(std::string_view text);           // there is nothing to see on it
bool IsWhole(std::string_view text);           // none is broken: such a one counts once, however long it is
std::string HalfWidth(std::string_view text);  // "Ｈ４２７" is "H427": letters, digits and marks that ASCII has too
