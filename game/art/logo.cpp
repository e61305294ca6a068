#include "game/art/logo.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/art/card.h"

namespace {

constexpr Color White = Rgb(0xFFFFFF);

}  // namespace

void DrawLogo(Pen& pen, std::string_view text, float size, std::optional<std::size_t> only) {
  constexpr int attributes[] = {10, 30, 50, 40, 20, 70};
  constexpr float turns[] = {-9, -3, 4, 10, -6, 6}, drops[] = {0, -16, -16, 0, -8, -8};
  const std::vector<std::string_view> letters = LettersOf(text);
  for (std::size_t i = 0; i < letters.size(); ++i) {
    if (only && i != *only) continue;
    const AttributeTone& tone = ToneOf(attributes[i % 6]);
    const float column = float(i) - float(letters.size() - 1) / 2;
    pen.Push(column * size * 1.05f, drops[i % 6] * size / 164, turns[i % 6], size / 164);
    pen.Soft(-80, -82, 160, 190, 20, 30, Ink, 0.7f);
    pen.Box(-82, -98, 164, 196, 18, Slanting(Rgb(0xFFF3B8), Rgb(0xF5B92E), Rgb(0xFFF3B8), Rgb(0xC87A16)),
            {.Line = Ink, .Width = 4});
    pen.Clip(-73, -89, 146, 178, 11);
    pen.Push(-73, -89);
    pen.Box(0, 0, 146, 178, 0, Down(tone.Main, tone.Deep));
    DrawPattern(pen, tone.Attribute, 146, 178, 9);
    pen.Pop();
    pen.Pop();
    pen.Text(letters[i], 0, -2, 138,
             {.Weight = 900,
              .Anchor = 'c',
              .Fill = Down(White, Rgb(0xFFEEC0)),
              .Line = Ink,
              .Width = 7,
              .Shadow = Ink,
              .Drop = 7});
    pen.Pop();
  }
}

void DrawTitle(Pen& pen, std::string_view text, int id, Point size) {
  const std::size_t letters = LettersOf(text).size();
  if (letters == 0) {
    pen.Push(0, 0, 0, size.Y / 230);
    Crest(pen, id, Down(Rgb(0xFFF3B8), Rgb(0xF5B92E)));
    return pen.Pop();
  }
  if (letters <= 5) return DrawLogo(pen, text, std::min(size.Y * 0.72f, size.X / (float(letters) * 1.05f + 0.2f)));
  const float letter = size.Y * 0.42f;
  pen.Text(text, 0, 0, letter,
           {.Weight = 900,
            .Anchor = 'c',
            .Fill = Down(Rgb(0xFFFBE0), Rgb(0xFFC23A)),
            .Line = Ink,
            .Width = letter * 0.1f,
            .Shadow = Ink,
            .Max = size.X * 0.96f});
}
