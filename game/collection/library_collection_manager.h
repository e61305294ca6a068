// The player's collection, and what it adds to the game.
#pragma once
#include "game/character/card_values.h"
#include "game/collection/user_library_model.h"
#include "game/core/feature_manager.h"

// Per cent that a credit comes back sooner.
int CreditDecreaseRate(const UserLibraryModel& library);

class LibraryCollectionManager : public FeatureManager {
 public:
  UserLibraryModel Library;

  // Added to every card of the player. The object stays the same.
  const SecretBonus* SecretCardBonus() const { return &_secret; }
  void SumUp();  // after the collection or its table has changed

  Task<> LoadUserData() override;
  void Merge(const UserResponse& news) override;
  void Reset() override;

 private:
  SecretBonus _secret;
};
