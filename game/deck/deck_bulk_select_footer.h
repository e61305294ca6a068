// Below the list of cards while all five members are chosen anew.
#pragma once
#include "game/character/card_question.h"
#include "game/character/character_icon.h"
#include "game/deck/lineup.h"

class DeckBulkSelectFooter : public Node {
  PARTS(Many<CharacterIcon>, cells)
  PARTS(OrbelButton, allRemoveButton)

 public:
  PARTS(OrbelButton, confirmationButton)
  void ShowTeam(const Lineup& team);  // a tap on a member takes it out

 protected:
  void Created() override;
};
