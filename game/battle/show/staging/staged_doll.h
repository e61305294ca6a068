// A doll of a staged scene: it takes any pose and face, and may be cut from one colour.
#pragma once
#include <string>

#include "game/battle/build/staged_move.h"
#include "game/battle/show/staging/way.h"
#include "game/gui/fighter_view.h"

class Painter;

class StagedDoll {
 public:
  void Become(int appearance, std::string_view pose);  // without its pictures: another one shows it
  // `largest`: so large it will stand there.
  void Load(int appearance, float largest, std::string_view pose);
  void Take(const StageCue& cue, float step);  // me, foe
  void Go(Point feet, float size, float step, float steps);
  void Return(std::string_view pose);     // whatever it was doing or hiding
  void StandUp(float step, float steps);  // by the shorter way
  void Advance(float seconds) { _doll.Advance(seconds); }

  bool IsShown() const { return !_isOff; }
  bool IsBehind() const { return _isBehind; }
  bool IsTurned() const { return _isTurned; }  // it looks the other way
  const std::string& Playing() const { return _pose; }
  const std::string& Face() const { return _face; }
  int Appearance() const { return _appearance; }
  // On the stage: 0 to 1334 from the left, and above the boards.
  Point Feet(float step) const { return {X.At(step), Y.At(step)}; }
  Point Chest(float step) const { return Feet(step) + Point{0, 165 * Size.At(step)}; }
  // `facing`: 1 to the right, as in Draw.
  Point Hand(float step, float facing) const;  // the far one, that holds things
  Point Head(float step, float facing) const;

  // Feet at the origin.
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
