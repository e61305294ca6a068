#include "tools/movie_maker/film.h"

#include <algorithm>
#include <cmath>

#include "game/art/title.h"

namespace {
constexpr Film All[] = {{"opening", 12, DrawOpening},
                        {"title", TitleRound, DrawTitle},
                        {"Movies/gatya_rakka", 4, DrawCardFalls},
                        {"Movies/gatya_loop", 4, DrawCardWaits},
                        {"Movies/gatya_atari", 3, DrawPreciousCard},
                        {"Movies/gatya_hazure", 2, DrawPlainCard},
                        {"Movies/gatya_SRcard", 4, DrawPreciousLight}};
}

std::span<const Film> Films() { return All; }

void Studio::Put(Pen& pen, const std::string& name, Rect box, const std::function<void(Pen&)>& draw, float alpha,
                 float sharp) {
  auto found = _pieces.find(name);
  if (found == _pieces.end()) {
    const float scale = _scale * sharp;
    Canvas canvas(int(std::ceil(box.W * scale)), int(std::ceil(box.H * scale)), scale);
    Pen own{canvas};
    draw(own);
    found = _pieces.emplace(name, std::move(canvas)).first;
  }
  pen.To.Draw(found->second, box, alpha);
}

float Clamp01(float value) { return std::clamp(value, 0.f, 1.f); }

void Flash(Pen& pen, float alpha, Color color) {
  if (alpha > 0) pen.Box(0, 0, FilmWidth, FilmHeight, 0, color, {.Alpha = std::min(alpha, 1.f)});
}

void RisingLights(Pen& pen, float second, float round, int count, Color color) {
  for (int i = 0; i < count; ++i) {
    const int rounds = 1 + Pick(i, 3, 2);
    float way = Share(i, 1) + second / round * float(rounds);
    way -= std::floor(way);
    const float sway = std::sin(2 * Pi * (second / round * 2 + Share(i, 4)));
    const float x = Share(i, 2) * FilmWidth + 16 * sway, y = FilmHeight * (1.04f - way * 1.1f);
    const float radius = 1.6f + 2.6f * Share(i, 5), alpha = std::sin(way * Pi) * (0.5f + 0.5f * Share(i, 6));
    pen.Glow(x, y, radius * 5, color, alpha * 0.5f);
    pen.Oval(x, y, radius, radius, Rgb(0xFFF6D8), {.Alpha = alpha});
  }
}
