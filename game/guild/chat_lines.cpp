#include "game/guild/chat_lines.h"

#include <algorithm>

#include "engine/base/format.h"

namespace {

constexpr float Narrow = 0.62f, Emoji = 1.35f;

float WidthOf(std::string_view letter) {
  if (letter.size() >= 4) return Emoji;
  if (letter.size() > 1) return 1;
  return std::string_view("MWmw@%&").find(letter[0]) != std::string_view::npos ? 1 : Narrow;
}

// Letters that may not begin a line. They are added to the full one.
bool Closes(std::string_view letter) {
  constexpr std::string_view Closing[] = {"、", "。", "！", "？", "」", "』", "）", "ー", "…", "っ", "ッ", "ゃ",
                                          "ゅ", "ょ", "ャ", "ュ", "ョ", ",",  ".",  "!",  "?", ")",  " ",  "　"};
  return std::ranges::find(Closing, letter) != std::end(Closing);
}

}  // namespace

std::vector<std::size_t> LineBreaks(std::string_view text, float letters) {
  std::vector<std::size_t> breaks;
  if (float(text.size()) <= letters) return breaks;
  std::size_t word = 0;  // where the last word in narrow letters began
  float width = 0, ofWord = 0;
  int closing = 0;  // beyond the end of the line
  for (const std::string_view letter : LettersOf(text)) {
    const auto at = std::size_t(letter.data() - text.data());
    const float step = WidthOf(letter);
    if (letter.size() > 1 || letter == " ") word = at + letter.size(), ofWord = 0;
    if (width + step > letters && !(Closes(letter) && closing++ < 2)) {
      const bool keepsWord = word < at && ofWord < letters / 2 && letter.size() == 1;
      breaks.push_back(keepsWord ? word : at);
      width = keepsWord ? ofWord : 0;
      closing = 0;
    }
    width += step;
    ofWord += step;
  }
  return breaks;
}

std::string BreakLines(std::string_view text, float letters) {
  std::string broken(text);
  const auto breaks = LineBreaks(text, letters);
  for (auto at = breaks.rbegin(); at != breaks.rend(); ++at) broken.insert(*at, "\n");
  return broken;
}
