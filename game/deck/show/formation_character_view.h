// One member of a team, before a banner: the doll, its links, and its values on a plate.
#pragma once
#include "game/character/passive_effects.h"
#include "game/deck/lineup.h"
#include "game/gui/fighter_view.h"
#include "game/icons/character_icon.h"

// A tap chooses, a held one opens the card.
class MemberButton : public IconBase {
 public:
  std::string CharacterCd;

 protected:
  void OnLongPress() override;
};

// A place beside a member: a linked card, a free place, or one that opens at a level.
class FormationLinkView : public Node {
  PARTS(Node, locked)
  PARTS(Text, lockedLabel)
  PARTS(Image, chain)

 public:
  PARTS(OrbelButton, setButton)
  PARTS(CharacterIcon, icon)
  void SetLink(Lineup::Card card, int opensAt);  // below 1: it is open
};

// The values of a card. Those that passive effects have raised are red, and the total gets a mark.
class CardValuesView : public Node {
  PARTS(Image, up)
  PARTS(Text, totalPower, hp, attack, defense)

 protected:
  void ShowValues(const CharacterStatusContext& before, const CharacterStatusContext& after, const char* sign = "");
};

class FormationCharacterView : public CardValuesView {
  PARTS(Image, banner, plate, attribute)
  PARTS(FighterView, doll)
  PARTS(Text, number, characterName, level, heading)
  PARTS(Many<Image>, skillDots)
  PARTS(Many<Text>, skills)
  PARTS(Node, leader, support, info, mask, order)
  PARTS(Text, maskText, orderNumber, dropBonus)

 public:
  PARTS(MemberButton, selectButton)
  PARTS(Many<FormationLinkView>, links)

  // What a tap does, also on the links that lie over it.
  template <class Action>
  void OnChoose(Action choose) {
    selectButton.OnClick(choose);
    for (FormationLinkView& link : links) link.icon.OnClick(choose);
  }
  void SetMember(std::size_t index, const Lineup::Place& place, int unlockedLinks);
  // Its values are those after these passive effects.
  void SetEffects(const std::vector<UpdatedCharacterStatusContext>& effects);
  void SwitchDisplay(bool showsLinks);  // what the linked cards add, in place of its own values
  void SetMask(std::string reason);     // why it cannot be chosen; empty: it can
  void SetDropBonus(int percent);       // what it brings more from a quest; 0: nothing
  void SetTurn(int turn);               // in the battle, in place of its number in the team; 0: none

 protected:
  void Recycled() override { _shown = 0; }

 private:
  void ShowInfo();
  void ShowSkills();
  Lineup::Place _place;
  int _shown = 0;                 // the look of the doll
  std::array<int, 2> _opensAt{};  // the player's level that opens each link; 0: it is open
  CharacterStatusContext _before, _after;
  bool _showsLinks = false;
};

// A page with the five of a team.
class DeckView : public Node {
 public:
  PARTS(Many<FormationCharacterView>, characters)
};
