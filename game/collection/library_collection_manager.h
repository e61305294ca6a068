// The player's collection, and what it adds to the game.
#pragma once
#include "engine/scene/app.h"
#include "game/character/card_values.h"
#include "game/collection/user_library_model.h"

class LibraryCollectionManager : public Manager {
 public:
  UserLibraryModel Library;

  // Per cent of the time that a credit takes to come back.
  int CreditDecreaseRate() const;
  // Added to every card of the player. The object stays the same.
  const SecretBonus* SecretCardBonus() const { return &_secret; }
  void SumUp();  // after the collection or its table has changed
  void Reset() override;

 private:
  SecretBonus _secret;
};
