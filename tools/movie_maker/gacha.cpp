// The movies for drawing cards: a card falls from the sky and waits to be turned, spins in silver or gold light, and
// keeps glowing behind rare cards.
#include <cmath>

#include "engine/scene/ease.h"
#include "game/art/card.h"
#include "game/art/scene.h"
#include "tools/movie_maker/film.h"

namespace {

constexpr Point Middle{667, 350};
constexpr float LoopSeconds = 4;

void DrawNight(Pen& pen, Studio& studio, float second) {
  studio.Put(pen, "night", {0, 0, FilmWidth, FilmHeight},
             [](Pen& to) { DrawScene(to, {Hour::Void, Place::Grove, 14, 0.7f, 0.5f}); });
  for (int i = 0; i < 16; ++i) {
    const float angle = (float(i) + second / LoopSeconds) * Pi / 8;
    pen.Poly(Wedge(Middle.X, Middle.Y, 1000, angle, angle + 0.16f), Rgb(0xFFD6F0), {.Alpha = 0.08f});
  }
  RisingLights(pen, second, LoopSeconds, 30, Rgb(0xFFD6F0));
}

constexpr int PlainEdge = 200, GoldenEdge = 300;  // rarities: only a precious draw has a golden edge

// The back of a card, `yaw` half turns around its upright axis.
void DrawCardAt(Pen& pen, Studio& studio, Point at, float turn, float yaw, float size, float light, Color glow,
                int edge = PlainEdge) {
  constexpr float width = 270, height = 360;
  const float breadth = std::cos(yaw * Pi);
  pen.Glow(at.X, at.Y, 330 * size, glow, light, 360 * size);
  pen.Push(at.X, at.Y, turn, size * std::copysign(std::max(0.03f, std::abs(breadth)), breadth), size);
  studio.Put(pen, "back" + std::to_string(edge), {-width / 2 - 2, -height / 2 - 2, width + 4, height + 4},
             [edge](Pen& to) {
               to.Push(2, 2);
               DrawCardBack(to, 70, edge, width);
               to.Pop();
             });
  pen.Box(-width / 2, -height / 2, width, height, 15, Rgb(0xFFFFFF), {.Alpha = 0.5f * (1 - std::abs(breadth))});
  pen.Pop();
}

float Floating(float second) { return 12 * std::sin(second / LoopSeconds * 4 * Pi); }

// The card turns faster and faster until the light covers the picture.
void Reveal(Pen& pen, Studio& studio, float second, float length, bool precious) {
  DrawNight(pen, studio, second);
  const float way = second / length, spin = At(Ease::InQuad, way) * (precious ? 9 : 4);
  const Color rainbow[] = {Rgb(0xFFE88A), Rgb(0xFF9FC0), Rgb(0xC79BFF), Rgb(0x7FD8FF), Rgb(0xA8F5C8)};
  Flash(pen, 0.55f * way, precious ? Rgb(0x5A2F0C) : Rgb(0x16204D));
  const int rays = precious ? 30 : 16;
  for (int i = 0; i < rays; ++i) {
    const float angle = float(i) * 2 * Pi / float(rays) + second * 0.5f, reach = 1000 * At(Ease::OutCubic, way);
    pen.Poly(Wedge(Middle.X, Middle.Y, reach, angle, angle + 0.1f), precious ? rainbow[i % 5] : Rgb(0xCFDCFF),
             {.Alpha = 0.5f * way, .Light = true});
  }
  DrawCardAt(pen, studio, Middle + Point{0, Floating(0)}, 0, spin, 1 + 0.35f * way, 0.6f + 0.4f * way,
             precious ? Rgb(0xFFC23A) : Rgb(0x8FA6E8), precious ? GoldenEdge : PlainEdge);
  for (int i = 0; precious && i < 26; ++i) {
    const float since = Clamp01(way * 1.5f - 0.5f * Share(i, 1)), angle = Share(i, 2) * 2 * Pi;
    const float far = 140 + 520 * At(Ease::OutCubic, since);
    DrawSparkle(pen, Middle.X + std::cos(angle) * far, Middle.Y + std::sin(angle) * far * 0.7f,
                34 * std::sin(since * Pi), i % 2 ? Rgb(0xFFFFFF) : rainbow[i % 5]);
  }
  Flash(pen, At(Ease::InQuad, Between(second, length - 0.5f, length)));
}

}  // namespace

void DrawCardFalls(Pen& pen, Studio& studio, float second) {
  DrawNight(pen, studio, second);
  const float way = At(Ease::OutCubic, Between(second, 0.3f, 2.6f));
  const float away = 1 - way;
  for (int i = 0; i < 14; ++i) {  // streaks of air
    const float x = Middle.X + (Share(i, 1) - 0.5f) * 420, run = std::fmod(Share(i, 2) + second * 1.6f, 1.f);
    pen.Box(x, 900 - run * 1100, 4, 180, 2, Rgb(0xFFFFFF), {.Alpha = 0.3f * away});
  }
  DrawCardAt(pen, studio, Middle + Point{180 * away * std::sin(second * 3), -720 * away + way * Floating(second)},
             40 * away * std::cos(second * 3), 4 * away, 1, 0.2f + 0.3f * way, Rgb(0xFFB0E0));
  Flash(pen, 1 - Between(second, 0, 0.3f), Rgb(0x0B1230));
}

void DrawCardWaits(Pen& pen, Studio& studio, float second) {
  DrawNight(pen, studio, second);
  const float pulse = 0.5f + 0.12f * std::sin(second / LoopSeconds * 4 * Pi);
  DrawCardAt(pen, studio, Middle + Point{0, Floating(second)}, 0, 0, 1, pulse, Rgb(0xFFB0E0));
  // Arrows that show the swipe to the right.
  for (int i = 0; i < 3; ++i) {
    const float wave = std::sin((second / LoopSeconds * 4 - 0.12f * float(i)) * 2 * Pi);
    const float x = Middle.X - 60 + 60 * float(i) + 8 * wave, y = 640;
    pen.Poly({{x - 14, y - 24}, {x + 14, y}, {x - 14, y + 24}}, {},
             {.Line = Rgb(0xFFE9A0), .Width = 9, .Alpha = 0.55f + 0.4f * wave, .Open = true});
  }
}

void DrawPreciousCard(Pen& pen, Studio& studio, float second) { Reveal(pen, studio, second, 3, true); }
void DrawPlainCard(Pen& pen, Studio& studio, float second) { Reveal(pen, studio, second, 2, false); }

void DrawPreciousLight(Pen& pen, Studio&, float second) {
  pen.Box(0, 0, FilmWidth, FilmHeight, 0, Down(Rgb(0x3D0B24), Rgb(0xA8600C), Rgb(0xFFC23A)));
  const float round = second / LoopSeconds;
  const Color rainbow[] = {Rgb(0xFFE88A), Rgb(0xFF9FC0), Rgb(0xC79BFF), Rgb(0x7FD8FF), Rgb(0xA8F5C8)};
  for (int i = 0; i < 20; ++i) {
    const float angle = (float(i) + 5 * round) * Pi / 10;
    pen.Poly(Wedge(667, 375, 1000, angle, angle + 0.17f), rainbow[i % 5], {.Alpha = 0.3f, .Light = true});
  }
  pen.Glow(667, 375, 560, Rgb(0xFFF6D8), 0.75f, 480);
  for (int i = 0; i < 30; ++i) {  // petals of gold paper
    float way = Share(i, 1) + round * float(1 + Pick(i, 2, 2));
    way -= std::floor(way);
    const float size = 9 + 14 * Share(i, 3);
    pen.Push(Share(i, 4) * FilmWidth + 40 * std::sin(2 * Pi * (round + Share(i, 5))), way * 830 - 40,
             360 * (round + Share(i, 6)), 1, 0.4f + 0.6f * std::abs(std::cos(2 * Pi * (round + Share(i, 7)))));
    pen.Curve({{0, -size, true}, {size * 0.7f, 0}, {0, size, true}, {-size * 0.7f, 0}},
              Down(Rgb(0xFFF3B8), Rgb(0xF5B92E)));
    pen.Pop();
  }
}
