// Four paper flames around a fighter or button in burst mode.
#pragma once
#include <array>

#include "engine/draw/picture.h"

class Painter;

class PaperFire {
 public:
  void Load(int attribute);
  void Advance(float seconds, bool burns);
  void PutOut() { _grown = 0; }
  void Draw(Painter& painter, float size) const;  // from the middle of its foot

 private:
  std::array<PicturePtr, 4> _sheets;
  float _clock = 0, _grown = 0;
};
