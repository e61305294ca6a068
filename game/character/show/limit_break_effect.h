// A card breaks its limit: its picture crosses the screen, then it grows, and one more star shines.
#pragma once
#include "game/icons/character_card.h"

class LimitBreakEffect : public Node {
  PARTS(Image, band)
  PARTS(Node, rays, result)
  PARTS(CharacterCard, card)
  PARTS(LimitBreakStarsControl, stars)
  PARTS(Text, before, after)

 public:
  Task<> Play(UserCharacterPtr broken);

 protected:
  bool TakesTouch() const override { return true; }
};

// Plays it over the whole screen, and ends with it.
Task<> ShowLimitBreak(UserCharacterPtr broken);
