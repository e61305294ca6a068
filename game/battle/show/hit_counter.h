// The number of blows in a row. It stays for a moment after the last one.
#pragma once
#include "engine/ui/text.h"

class HitCounter : public Node {
  PARTS(Text, count)

 public:
  void Update(int hits);
  void Forget() { _isForgotten = true, _rest = 0; }  // a chain that is over, though the fight has not ended it yet
  void KeepClearOf(float face);                      // of the player's fighter: where it begins
  bool IsCovered = false;                            // a fighter's face is in its place

 protected:
  void Frame(float seconds) override;
  void DrawOver(Painter& painter) override;

 private:
  int _hits = 0;
  bool _isForgotten = false, _isLow = false;
  float _rest = 0, _jump = 0;
};
