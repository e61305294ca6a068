// Cards and their icons: metal frame, background pattern, crest and doll.
#pragma once
#include "game/art/figure.h"

struct CardStyle {
  bool Bare = false;           // without names and badges
  std::string_view Pose = {};  // empty: the usual pose of the character's style
};
// A card of this width. It is drawn in 300 x 400 units.
void DrawCard(Pen& pen, const Person& person, float x, float y, float width, const CardStyle& style = {});
void DrawCardBack(Pen& pen, int attribute, int rarity, float width);

struct IconStyle {
  enum Marks { None, Attribute, All };  // All: with the rarity
  int Level = 0;                        // 0: not shown
  Marks Signs = All;
};
// A square icon with the character's head.
void DrawCardIcon(Pen& pen, const Person& person, float x, float y, float width, const IconStyle& style = {});

// Places the doll so that the centre of its head is at (x, y).
void PutHeadAt(Pen& pen, const FigureLook& look, const Pose& pose, float x, float y, float scale);

// The background of a card: colours, the attribute's pattern and a light.
void DrawGround(Pen& pen, const Person& person, float width, float height);
void DrawPattern(Pen& pen, int attribute, float width, float height, int seed, float strength = 1);
void DrawPetals(Pen& pen, int seed, float width, float height, int count, Color color);
void DrawSparkle(Pen& pen, float x, float y, float radius, Color color = Rgb(0xFFFFFF));
// Rays in all directions, as wide as the gaps between them.
void DrawRays(Pen& pen, Point from, float radius, int count, Color color, const Stroke& how);
// Each attribute has its own outline, so that it can be recognised without colour.
void DrawAttributeBadge(Pen& pen, int attribute, float x, float y, float radius);
void DrawRarity(Pen& pen, int rarity, float x, float y, float size, char anchor = 'l');
