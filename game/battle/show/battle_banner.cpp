#include "game/battle/show/battle_banner.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "game/assets/sound_manager.h"

namespace {
constexpr float In = 4, Out = 3;                     // steps
constexpr float Falls = 6, Leaves = 6, Above = 270;  // of the sign
}  // namespace

void BattleBanner::Say(const std::string& text, std::string second, const std::string& colors, float size, Point from,
                       float rests) {
  _from = from, _rests = rests;
  _text = text;
  _word = PaperWord(text, colors, 0.92f);
  _size = size, _steps = 0;
  App::Get<SoundManager>().PlayNote("clapper", "A5");
  small.Set(std::move(second));
  Show();
}

void BattleBanner::Frame(float seconds) {
  _steps += seconds * StepsASecond;
  const float in = std::clamp(_steps / In - 1, 0.0f, 1.0f);  // the large word has come to its size
  small.Motion.Offset = {_from.X - 160 * (1 - in), _from.Y + 10};
  small.Motion.Alpha = std::min(in, std::clamp((_rests + Out - _steps) / Out, 0.0f, 1.0f));
  if (_steps >= _rests + Out) Hide();
}

void BattleBanner::Draw(Painter& painter) {
  const float in = std::min(1.0f, _steps / In), out = std::clamp((_steps - _rests) / Out, 0.0f, 1.0f);
  painter.Push({}, std::min(in * 2, 1 - out));
  _word.Draw(painter, Point{Box().W / 2, Box().H / 2} + _from, _size * (2.6f - 1.6f * in + 0.4f * out));
  painter.Pop();
}

void RoundSign::Drop(std::string text, float rests) {
  _rests = rests;
  words.Set(std::move(text));
  _steps = 0;
  Show();
  Frame(0);
}

void RoundSign::Frame(float seconds) {
  _steps += seconds * StepsASecond;
  const float fall = std::min(1.0f, _steps / Falls), rebound = std::clamp((_steps - Falls) / 6, 0.0f, 1.0f);
  const float up = std::clamp((_steps - Falls - _rests) / Leaves, 0.0f, 1.0f);
  board.Motion.Offset = {0, -Above * (1 - fall * fall) - 26 * std::sin(rebound * 3.14159f) - Above * up * up};
  board.Motion.Turn = 2 * std::sin(_steps * 0.35f) * std::max(0.0f, 1 - _steps / (Falls + _rests));
  if (_steps >= Falls + _rests + Leaves) Hide();
}
