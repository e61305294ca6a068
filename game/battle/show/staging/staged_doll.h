// A doll of a staged scene. Cues give it any pose and face, and can turn it into a flat shape of one colour.
#pragma once
#include <string>

#include "game/battle/build/staged_move.h"
#include "game/battle/show/staging/way.h"
#include "game/gui/fighter_view.h"

class Painter;

class StagedDoll {
 public:
  void Become(int appearance, std::string_view pose);  // loads no pictures, for a doll that the fight itself draws
  // Loads the pictures, too. `largest`: the largest size at which the doll will be drawn.
  void Load(int appearance, float largest, std::string_view pose);
  void Take(const StageCue& cue, float step);  // a cue with the word `me` or `foe`
  void Go(Point feet, float size, float step, float steps);
  void Return(std::string_view pose);     // undoes all that cues have changed, except place and size
  void StandUp(float step, float steps);  // turns upright, in the shorter direction
  void Advance(float seconds) { _doll.Advance(seconds); }

  bool IsShown() const { return !_isOff; }
  bool IsBehind() const { return _isBehind; }
  bool IsTurned() const { return _isTurned; }  // it looks away from the other doll
  const std::string& Playing() const { return _pose; }
  const std::string& Face() const { return _face; }
  int Appearance() const { return _appearance; }
  // Places on the stage: x from 0 to 1334, y above the boards.
  Point Feet(float step) const { return {X.At(step), Y.At(step)}; }
  Point Chest(float step) const { return Feet(step) + Point{0, 165 * Size.At(step)}; }
  // `facing` is 1 to the right and -1 to the left, here and in Draw.
  Point Hand(float step, float facing) const;  // the hand that holds things
  Point Head(float step, float facing) const;

  // Draws the doll with its feet at the origin.
  void Draw(Painter& painter, float step, float facing, Color light, std::optional<Color> rim) const;

  Way X, Y, Size{1.15f}, Turn;

 private:
  Point PlaceOf(DollPart part, Point at, float step, float facing) const;
  void DrawPieces(Painter& painter, const std::vector<DollPiece>& pieces, bool margin, Color tint) const;
  int _appearance = 0;
  Doll _doll;
  DollPictures _pictures;
  std::string _pose, _face;
  enum class Cut { Paper, Black, White, Grey } _cut = Cut::Paper;
  bool _isOff = false, _isBehind = false, _isTurned = false, _isFromBehind = false, _isBlank = false;
};
