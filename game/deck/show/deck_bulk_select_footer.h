// Below the list of cards while all five members are chosen anew.
#pragma once
#include "game/character/card_question.h"
#include "game/deck/lineup.h"
#include "game/gui/record_view.h"
#include "game/icons/character_icon.h"

// The cards chosen so far, by their codes, since a card may be gone before the choice is confirmed.
class BulkChoice {
 public:
  explicit BulkChoice(const Lineup& team);
  Lineup Team() const;

 private:
  std::array<std::string, DeckMaxSlots> _codes;
};

class DeckBulkSelectFooter : public RecordView {
  PARTS(Many<CharacterIcon>, cells)
  PARTS(OrbelButton, allRemoveButton)

 public:
  PARTS(OrbelButton, confirmationButton)
  std::shared_ptr<const BulkChoice> Choice;  // a tap on a member takes it out

 protected:
  void Created() override;
  void ShowRecord() override;
};
