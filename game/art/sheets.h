// The pictures behind "ui/..." addresses: sheets of the widgets. Only for game_pictures.cpp.
#pragma once
#include "engine/draw/picture.h"
#include "game/art/pen.h"

struct Sheet {
  std::string_view Address;
  PictureFacts Facts;
  void (*Draw)(Pen& pen, Point size);
};
const Sheet* FindSheet(std::string_view address);

// The title of the game or of a series, a paper card to a character; the centre of the first line at the origin. `only`
// one of the cards, at its place.
void DrawLogo(Pen& pen, std::string_view text, float size = 164, std::optional<std::size_t> only = {});
