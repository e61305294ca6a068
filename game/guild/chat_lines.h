// Where a text begins new lines. The rows of the chat must know how high they are long before anybody sees them, and
// there may be ten thousand, so this counts letters and does not measure them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

// The places in the text, for lines of so many full-width letters.
std::vector<std::size_t> LineBreaks(std::string_view text, float letters);
inline int CountLines(std::string_view text, float letters) { return int(LineBreaks(text, letters).size()) + 1; }
std::string BreakLines(std::string_view text, float letters);
