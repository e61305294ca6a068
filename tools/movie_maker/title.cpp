// The title's background movie, a loop: lanterns sway, lights rise, characters breathe.
#include "game/art/title.h"
#include "tools/movie_maker/film.h"

void DrawTitle(Pen& pen, Studio& studio, float second) {
  const Rect all{0, 0, FilmWidth, FilmHeight};
  studio.Put(pen, "title landscape", all, DrawTitleLandscape);
  DrawTitleLights(pen, second);
  RisingLights(pen, second, TitleRound, 34);
  for (const TitlePerson& one : TitlePeople()) DrawTitlePerson(pen, one, second);
  RisingLights(pen, second + 3, TitleRound, 12, Rgb(0xFFB84A));
  DrawTitleShade(pen);
}
