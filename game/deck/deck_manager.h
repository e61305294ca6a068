// The player's teams.
#pragma once
#include "game/core/feature_manager.h"

class DeckManager : public FeatureManager {
 public:
  Task<> LoadUserData() override;
};
