#include "game/battle/show/paper_word.h"

#include "engine/base/format.h"
#include "engine/draw/canvas.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/art/pen.h"

namespace {

// Digits and Latin letters are narrow, an exclamation mark leans on its neighbour.
float WidthOf(std::string_view letter) {
  if (letter == "！") return 0.66f;
  if (letter == "," || letter == " ") return 0.32f;
  return letter.size() == 1 ? 0.66f : 1;
}

}  // namespace

PaperWord::PaperWord(std::string_view text, const std::string& colors, float gap) {
  const bool isNumber = colors.starts_with("number");
  const std::vector<std::string_view> letters = LettersOf(text);
  for (const std::string_view letter : letters) _width += WidthOf(letter) * gap;
  float x = -_width / 2;
  for (std::size_t i = 0; i < letters.size(); ++i) {
    const float width = WidthOf(letters[i]) * gap;
    const auto load = [&](const char* sheet) {
      return App::Get<Pictures>().Load(std::string("letter/") + colors + "/" + sheet + "/" + std::string(letters[i]));
    };
    const int seed = int(letters.size()) * 7 + 3;
    _letters.push_back({load("back"),
                        load("face"),
                        {x + width / 2, isNumber ? 0
                                        : i & 1  ? 0.03f
                                                 : -0.03f},
                        isNumber ? 0 : 9 * (Share(seed, int(i)) - 0.5f)});
    x += width;
  }
}

void PaperWord::Draw(Painter& painter, Point center, float size, float turn,
                     const std::function<float(std::size_t)>& grown) const {
  constexpr float natural = 120;  // of a letter in its picture
  const float k = size / natural;
  painter.Push(Matrix::Move(center.X, center.Y) * Matrix::Turn(turn));
  for (PicturePtr Letter::* const sheet : {&Letter::Back, &Letter::Face}) {
    for (std::size_t i = 0; i < _letters.size(); ++i) {
      const Letter& letter = _letters[i];
      const float now = grown ? grown(i) : 1;
      if (now <= 0 || !(letter.*sheet)) continue;
      const Point box = (letter.*sheet)->Facts.Size;
      painter.Push(Matrix::Move(letter.At.X * size, letter.At.Y * size) * Matrix::Turn(letter.Turn) *
                   Matrix::Scale(k * now, k * now));
      painter.Draw(*(letter.*sheet), {-box.X / 2, -box.Y / 2, box.X, box.Y});
      painter.Pop();
    }
  }
  painter.Pop();
}
