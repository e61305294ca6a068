// Behind the fighters when the last blow lands: a white flash, then rays and paper shards fly out of a red night.
#include <cmath>

#include "engine/scene/ease.h"
#include "game/art/scene.h"
#include "tools/movie_maker/film.h"

// Builds the picture back to front for one moment: night and glow, turning rays, the crescent, the
// shards, and two flashes over everything. Nothing is kept between calls; each position follows
// from second and a loop index.
void DrawLastAttack(Pen& pen, Studio&, float second) {
  constexpr Point middle{667, 400};
  const float burst = At(Ease::OutCubic, Between(second, 0, 0.5f));
  pen.Box(0, 0, FilmWidth, FilmHeight, 0, Down(Rgb(0x26091F), Rgb(0xA5232F), Rgb(0x3D0B24)));
  pen.Glow(middle.X, middle.Y, 300 + 500 * burst, Rgb(0xFF8A3C), 0.9f, 220 + 300 * burst);
  for (int i = 0; i < 26; ++i) {
    const float angle = (float(i) + 0.6f * Share(i, 1)) * 2 * Pi / 26 + second * 0.12f;
    const float breadth = 0.03f + 0.09f * Share(i, 2);
    pen.Poly(Wedge(middle.X, middle.Y, 1000, angle, angle + breadth), i % 3 ? Rgb(0xFFC23A) : Rgb(0xFFF3C4),
             {.Alpha = (0.25f + 0.3f * Share(i, 3)) * burst});
  }
  // The slash: a crescent that runs through the picture.
  const float cut = At(Ease::OutCubic, Between(second, 0.05f, 0.35f)), fade = 1 - Between(second, 0.5f, 1.1f);
  // The crescent grows from 0.05 to 0.35 s, fades from 0.5 to 1.1 s and is then skipped. Its
  // bulges of 46 and 30 shrink with fade, so it also thins to a line.
  if (fade > 0) {
    pen.Push(middle.X, middle.Y, -24);
    const float reach = 860 * cut;
    pen.Curve({{-reach, 0, true}, {0, -46 * fade}, {reach, 0, true}, {0, 30 * fade}}, Rgb(0xFFFDF6),
              {.Line = Rgb(0xFFC23A), .Width = 10 * fade, .Alpha = fade});
    pen.Pop();
  }
  for (int i = 0; i < 60; ++i) {
    const float angle = Share(i, 7) * 2 * Pi, speed = 260 + 900 * Share(i, 8);
    const float way = 60 + speed * At(Ease::OutQuad, Between(second, 0.05f, 1.8f));
    // Shards grow on their way out, as if they came nearer: the factor is 0.57 at way 60 and 1.5
    // at way 900.
    const float size = (7 + 20 * Share(i, 9)) * (0.5f + way / 900);
    pen.Push(middle.X + std::cos(angle) * way, middle.Y + std::sin(angle) * way * 0.7f,
             second * 400 * (Share(i, 10) - 0.5f) + 360 * Share(i, 11));
    const Color colors[] = {Rgb(0xFFFDF6), Rgb(0xFFC23A), Rgb(0xEE4A34), Rgb(0xF6EDDA)};
    pen.Poly({{-size, size * 0.5f}, {size * 0.2f, -size}, {size, size * 0.3f}}, colors[i % 4],
             {.Line = Ink, .Width = 2});
    pen.Pop();
  }
  Flash(pen, 1 - Between(second, 0.03f, 0.28f));
  // The second flash peaks at 1.8 s, the moment at which the shards' way ends too.
  Flash(pen, At(Ease::InQuad, Between(second, 1.45f, 1.8f)));
}
