#include "game/battle/show/damage_numbers.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "game/battle/fight/fighter.h"
#include "game/core/display_texts.h"

namespace {
constexpr float Stays = 0.8f, Fades = 0.22f, Pop = 0.1f;
constexpr float Top = 204, RowHeight = 54;
constexpr float BelowWords = 300;  // where no face is, either
constexpr int Shown = 3;           // of one side
const std::string Colors[] = {"number", "numberblue", "numberred"};
}  // namespace

void DamageNumbers::Prepare() {
  for (const std::string& colors : Colors) _digits.emplace_back("0123456789,", colors);
}

void DamageNumbers::Show(int damage, Kind kind, float size, int side, float x, float lower) {
  if (damage <= 0) return;
  for (Number& number : _numbers) {
    if (number.Side == side) ++number.Newer;
  }
  std::erase_if(_numbers, [](const Number& number) { return number.Newer >= Shown; });
  if (_hasWords[std::size_t(side)]) lower = std::max(lower, BelowWords);
  _numbers.push_back(
      {PaperWord(ToCurrencyString(damage), Colors[int(kind)]), size, x, side == 0 ? 6.0f : -6.0f, side, lower});
}

void DamageNumbers::Advance(float seconds) {
  const float glides = 1 - std::pow(0.6f, seconds * StepsASecond);
  for (Number& number : _numbers) {
    number.Age += seconds;
    number.Row += (float(number.Newer) - number.Row) * glides;
    if (_hasWords[std::size_t(number.Side)]) number.Lower += std::max(0.0f, BelowWords - number.Lower) * glides;
  }
  std::erase_if(_numbers, [](const Number& number) { return number.Age >= Stays; });
}

void DamageNumbers::Draw(Painter& painter) const {
  for (const Number& number : _numbers) {
    const float pop = std::min(1.0f, number.Age / Pop), aside = std::min(1.0f, number.Row);
    const float size = number.Size * (1.9f - 0.9f * pop) * (1 - 0.42f * aside);
    const float fade = std::min(1.0f, (Stays - number.Age) / Fades);
    painter.Push(Matrix::Move(number.X, Top + number.Lower - RowHeight * number.Row * 0.9f - 20 * number.Age),
                 fade * (1 - 0.35f * aside));
    number.Word.Draw(painter, {}, size, number.Turn);
    painter.Pop();
  }
}
