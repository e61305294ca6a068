// Landscapes: the sky at some hour, five paper layers, bands of mist.
#pragma once
#include "game/art/pen.h"

enum class Hour { Dawn, Day, Dusk, Night, Mist, Fire, Snow, Void };
enum class Place { Hills, Town, Shrine, Grove, Cliffs, Ruins };

struct SceneLook {
  Hour At = Hour::Day;
  Place Where = Place::Hills;
  int Seed = 1;
  float Horizon = 0.58f;  // share of the height
  float Light = -1;       // position of sun or moon, as a share of the width; below 0: chosen by the seed
};

inline constexpr int SceneLayers = 5;

void DrawScene(Pen& pen, const SceneLook& look, float width = 1334, float height = 750);
// The same in parts, for a moving camera: the sky, then the layers from far to near.
void DrawSky(Pen& pen, const SceneLook& look, float width, float height);
void DrawLayer(Pen& pen, const SceneLook& look, int layer, float width, float height);

// Three strips with round ends: mist in the game's paper style.
void DrawMistBand(Pen& pen, float x, float y, float width, float height, Color color, float alpha);
// A paper lamp, 36 wide, that hangs from the origin.
void DrawLantern(Pen& pen, float size, bool pale, bool lit = true);
// Floorboards. Their lit edge begins 3 units above the box.
void DrawBoards(Pen& pen, Rect place, int count);
// The curtain at the left of a stage, gathered by a gold cord.
void DrawCurtain(Pen& pen, Point size);
// A string of lamps. With `sway`, from 0 to 2 pi, they swing in the wind, each with a delay.
void DrawLanterns(Pen& pen, Point from, Point to, int count, float sag, float size, bool lit = true,
                  std::optional<float> sway = {});

// The landscape for an unknown name. The same name always gives the same one.
SceneLook LandscapeNamed(std::string_view name);
