// A movie is a function that draws the picture for a given time. Several worker threads draw different frames, each
// with its own Studio.
#pragma once
#include <functional>
#include <map>
#include <span>

#include "game/art/pen.h"

// Caches pieces that do not change, so that they are drawn once and then only moved.
class Studio {
 public:
  explicit Studio(float scale) : _scale(scale) {}
  // Puts the piece with this name into the box. The first call draws it with `draw`, at the box's size times `sharp`:
  // use more than 1 for pieces that will be shown larger.
  void Put(Pen& pen, const std::string& name, Rect box, const std::function<void(Pen&)>& draw, float alpha = 1,
           float sharp = 1);

 private:
  const float _scale;
  std::map<std::string, Canvas> _pieces;
};

inline constexpr float FilmWidth = 1334, FilmHeight = 750;

struct Film {
  std::string_view Name;  // the file's name; the game downloads those in the folder Movies
  float Seconds;
  void (*Draw)(Pen& pen, Studio& studio, float second);
};
std::span<const Film> Films();

// ---- helpers for the movies
float Clamp01(float value);
// The progress from one time to another, from 0 to 1.
inline float Between(float second, float from, float to) { return Clamp01((second - from) / (to - from)); }
void Flash(Pen& pen, float alpha, Color color = Rgb(0xFFFFFF));
// Small rising lights. The movement repeats after `round` seconds.
void RisingLights(Pen& pen, float second, float round, int count, Color color = Rgb(0xFFD98A));

void DrawOpening(Pen& pen, Studio& studio, float second);
void DrawTitle(Pen& pen, Studio& studio, float second);
void DrawCardFalls(Pen& pen, Studio& studio, float second);
void DrawCardWaits(Pen& pen, Studio& studio, float second);
void DrawPreciousCard(Pen& pen, Studio& studio, float second);
void DrawPlainCard(Pen& pen, Studio& studio, float second);
void DrawPreciousLight(Pen& pen, Studio& studio, float second);
