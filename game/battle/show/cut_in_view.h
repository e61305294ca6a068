// The band with a fighter's picture that interrupts the fight before an overdrive and when a boss appears.
#pragma once
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/battle/build/battle_builder.h"

class CutInView : public Node {
  PARTS(Node, words)
  PARTS(Text, attackName, warning)

 public:
  // Keeps to the battle's own count, so both end together.
  void Update(const Battle& battle, const BattleLooks& looks, float part);

 protected:
  void Draw(Painter& painter) override;

 private:
  void Open(const FighterLook& look, int side, std::string title, std::string sign);
  std::string _address;
  PicturePtr _band;
  bool _fromRight = false;
  float _share = 0;  // of its time
  int _key = -1;     // what it shows
};
