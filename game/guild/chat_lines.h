// Breaks texts into lines. The chat needs the height of each of its rows, up to ten thousand, before they are shown, so
// this counts letters instead of measuring them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

// The places in the text, for lines of so many full-width letters.
std::vector<std::size_t> LineBreaks(std::string_view text, float letters);
inline int CountLines(std::string_view text, float letters) { return int(LineBreaks(text, letters).size()) + 1; }
std::string BreakLines(std::string_view text, float letters);
