// Icons: quest, gift, gem, back ...
#pragma once
#include "game/art/pen.h"

bool IsIcon(std::string_view name);
// Draws an icon centred at (x, y). Only some icons use the colour.
void DrawIcon(Pen& pen, std::string_view name, float x, float y, float size, std::optional<Color> tint = {});
void DrawItem(Pen& pen, int id, float x, float y, float size);  // the icon of an item, by its id
