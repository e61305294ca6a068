// Small signs: quest, gift, gem, back ...
#pragma once
#include "game/art/pen.h"

bool IsIcon(std::string_view name);
// Centred at the place. Some icons take a colour.
void DrawIcon(Pen& pen, std::string_view name, float x, float y, float size, std::optional<Color> tint = {});
void DrawItem(Pen& pen, int id, float x, float y, float size);  // of the player's bag
