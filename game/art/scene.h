// Landscapes: the sky of an hour, five paper layers of a place, bands of mist.
#pragma once
#include "game/art/pen.h"

enum class Hour { Dawn, Day, Dusk, Night, Mist, Fire, Snow, Void };
enum class Place { Hills, Town, Shrine, Grove, Cliffs, Ruins };

struct SceneLook {
  Hour At = Hour::Day;
  Place Where = Place::Hills;
  int Seed = 1;
  float Horizon = 0.58f;  // share of the height
  float Light = -1;       // where sun or moon stands, a share of the width; below 0: chosen by the seed
};

inline constexpr int SceneLayers = 5;

void DrawScene(Pen& pen, const SceneLook& look, float width = 1334, float height = 750);
// The same in parts, for a camera that moves: the sky, then the layers from far to near.
void DrawSky(Pen& pen, const SceneLook& look, float width, float height);
void DrawLayer(Pen& pen, const SceneLook& look, int layer, float width, float height);

// Three strips with round ends, the sign of this paper world.
void DrawMistBand(Pen& pen, float x, float y, float width, float height, Color color, float alpha);
// A paper lamp that hangs from the origin; 36 wide.
void DrawLantern(Pen& pen, float size, bool pale, bool lit = true);
// What dolls stand on; it begins with a lit edge, 3 above the place.
void DrawBoards(Pen& pen, Rect place, int count);
// The left wing of a stage, gathered by a gold cord.
void DrawCurtain(Pen& pen, Point size);
// A string of them. In the wind they sway, each a little later; `sway` runs from 0 to 2 pi.
void DrawLanterns(Pen& pen, Point from, Point to, int count, float sag, float size, bool lit = true,
                  std::optional<float> sway = {});

// The landscape for a name that nobody drew: the same name always gives the same one.
SceneLook LandscapeNamed(std::string_view name);
