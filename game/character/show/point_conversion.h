// Cards turned into exchange points: what the player gives and gets.
#pragma once
#include <array>

#include "engine/ui/image.h"
#include "game/character/filter_sort_logic.h"
#include "game/gui/popup_manager.h"
#include "game/icons/item_icon.h"

struct PointConversion {
  struct Bonus {
    int ItemId, Before, After;
  };
  std::array<int, 5> Counts{};  // of cards, from SR+ down
  int BeforePoint = 0, AfterPoint = 0;
  std::vector<Bonus> Bonuses;  // what else they give, in the order in which it first comes
  std::string Warning;
};
PointConversion DefinePointConversion(const UserCharacters& cards);

// Why the card cannot be converted; empty when it can.
std::string_view ReasonAgainstConversion(const UserCharacterModel& card);

// Asks before the cards are gone for good.
class ExchangeCharacterConfirmPopup : public PopupWindowBase {
  PARTS(Text, title, raritySRPlusLabel, raritySRLabel, rarityRPlusLabel, rarityRLabel, rarityNLabel, resultLabel)
  PARTS(Text, dynamicWarning, omake1CountText, omake2CountText)
  PARTS(Node, omake1Root, omake2Root)
  PARTS(ItemIcon, omake1Icon, omake2Icon)
  PARTS(OrbelButton, okButton)

 public:
  using Answer = bool;
  void Fill(const PointConversion& conversion);
};
