// Decorated words: one paper card for each character, or gold letters.
#pragma once
#include "game/art/pen.h"

// A row of cards of this width, centred at the origin. With `only`, just that card, at its place in the row.
void DrawLogo(Pen& pen, std::string_view text, float size = 164, std::optional<std::size_t> only = {});
// The logo of a series, event or gacha, around the origin: cards for a short title, gold letters for a long one, and a
// crest when the title is empty.
void DrawTitle(Pen& pen, std::string_view text, int id, Point size);
