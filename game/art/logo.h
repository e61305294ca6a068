// Words as signs: a paper card to a character, or gold letters.
#pragma once
#include "game/art/pen.h"

// Cards of this width; the centre of the row at the origin. `only` one of them, at its place.
void DrawLogo(Pen& pen, std::string_view text, float size = 164, std::optional<std::size_t> only = {});
// The sign of a series, an event or a draw, around the origin: cards for a short title, gold letters for a long one,
// a crest for one that nobody knows.
void DrawTitle(Pen& pen, std::string_view text, int id, Point size);
