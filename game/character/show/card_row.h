// Large cards side by side, with the chosen one in the middle. A drag or a flick leads to the next ones, and they
// glide. Held, a card shows its details.
#pragma once
#include "engine/ui/drag_speed.h"
#include "game/character/filter_sort_logic.h"
#include "game/icons/character_card.h"

class CardRow : public Node {
  PARTS(Many<CharacterCard>, cards)

 public:
  // `goesRound`: behind the last one comes the first.
  void SetCards(const UserCharacters& cards, int index, bool goesRound);
  bool CanTurn(int by) const;
  void Turn(int by);
  Signal<int> Turned;  // the card in the middle is another one: its index

 protected:
  bool TakesDrag(Point way) const override;
  void DragBegan(const Touch& touch) override;
  void Dragged(const Touch& touch) override;
  void DragEnded(const Touch& touch) override;
  void Frame(float) override;

 private:
  int IndexAt(int place) const;
  void Move(int by);
  void Fill();
  void Place(float shift);
  Task<> Settle();

  UserCharacters _cards;
  bool _goesRound = true;
  int _place = 0;    // of the card in the middle; it counts on when the row goes round
  float _shift = 0;  // how far the row lies beside its place, in cards
  int _told = 0;     // the place that Turned has told last
  DragSpeed _hand;
  TaskSlot _settling;
};
