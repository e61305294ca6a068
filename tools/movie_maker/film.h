// Films: functions that draw what is to be seen at a time. Each worker draws other frames and has a Studio of its own.
#pragma once
#include <functional>
#include <map>
#include <span>

#include "game/art/pen.h"

// Keeps pieces that are drawn once and then only moved.
class Studio {
 public:
  explicit Studio(float scale) : _scale(scale) {}
  // Puts the piece of this name into the box; `draw` is asked for it the first time, at the box's size. `sharp` above 1
  // for a piece that will be shown larger.
  void Put(Pen& pen, const std::string& name, Rect box, const std::function<void(Pen&)>& draw, float alpha = 1,
           float sharp = 1);

 private:
  const float _scale;
  std::map<std::string, Canvas> _pieces;
};

inline constexpr float FilmWidth = 1334, FilmHeight = 750;

struct Film {
  std::string_view Name;  // of its file; those in the folder Movies are downloaded by the game
  float Seconds;
  void (*Draw)(Pen& pen, Studio& studio, float second);
};
std::span<const Film> Films();

// ---- for the films
float Clamp01(float value);
// The share of the way from one second to another.
inline float Between(float second, float from, float to) { return Clamp01((second - from) / (to - from)); }
void Flash(Pen& pen, float alpha, Color color = Rgb(0xFFFFFF));
// Little lights that rise for ever; after `round` seconds they are where they were.
void RisingLights(Pen& pen, float second, float round, int count, Color color = Rgb(0xFFD98A));

void DrawOpening(Pen& pen, Studio& studio, float second);
void DrawTitle(Pen& pen, Studio& studio, float second);
void DrawCardFalls(Pen& pen, Studio& studio, float second);
void DrawCardWaits(Pen& pen, Studio& studio, float second);
void DrawPreciousCard(Pen& pen, Studio& studio, float second);
void DrawPlainCard(Pen& pen, Studio& studio, float second);
void DrawPreciousLight(Pen& pen, Studio& studio, float second);
