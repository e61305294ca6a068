// A large card. Its other side tells the card's story and how good it can become.
#pragma once
#include "game/icons/character_icon.h"

class CharacterCard : public IconBase {
  PARTS(Node, back)
  PARTS(Text, nickName, characterName, flavor, cardFlavor, characterVoice)
  PARTS(Text, maxTotalPower, maxHp, maxAtk, maxDef)

 public:
  void SetCharacter(const UserCharacterModel& shown);
  void Reverse();
  bool IsReversed() const { return back.IsShown(); }
};

// A card of the library, covered while the player does not have it.
class MaskedCharacterCard : public IconBase {
  PARTS(Node, newTransform, focus)

 public:
  void SetCharacter(const CharacterCardModel& card, bool isNew, bool shouldMask);
  void SetFocus(bool on) { focus.Show(on); }
};

// One star for each limit break that was done.
class LimitBreakStarsControl : public Node {
  PARTS(Many<Image>, stars)

 public:
  void SetStars(int limitBreakCount, int most);
};
