// The small square icon of a card, the same on every screen. Held, it opens the card's details.
#pragma once
#include "game/card/user_character_model.h"
#include "game/gui/icon_base.h"

using UserCharacterPtr = std::shared_ptr<UserCharacterModel>;

// Opens a card's details, which page through its neighbours. Does nothing during the tutorial, and while leaving the
// screen would cost something.
void ShowCardDetail(UserCharacterPtr card, std::vector<UserCharacterPtr> neighbours = {});

class CharacterIcon : public IconBase {
 protected:
  OPTIONAL_PARTS(Text, level)
  OPTIONAL_PARTS(Image, rarity)
  OPTIONAL_PARTS(Node, eventLogo)

 public:
  void SetCharacter(UserCharacterPtr userCharacter, bool enableLongPress = true);
  // A card of the catalogue, as good as it can become.
  void SetCharacter(const CharacterCardModel& card, bool enableLongPress = true);
  void SetCharacter(int atLevel, CharacterEnums::Rarity as);  // only level and rarity
  void SetEnableLongPress(bool on) { _enableLongPress = on; }
  const UserCharacterPtr& UserCharacter() const { return _userCharacter; }
  bool HasDetail() const { return _enableLongPress && _userCharacter; }

  std::function<std::vector<UserCharacterPtr>()> Neighbours;  // between which its details page

 protected:
  void OnLongPress() override;
  void Recycled() override;
  void ArrangeChildren() override;

 private:
  UserCharacterPtr _userCharacter;
  bool _enableLongPress = true;
};
