// The screens of a single card.
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/core/screen.h"

struct UserCharacterModel;

struct CardToSee {
  std::shared_ptr<UserCharacterModel> Card = {};  // none: the player's favourite
  std::vector<std::shared_ptr<UserCharacterModel>> Among = {};
};

struct CardToGrow {
  std::string Card = {};
  std::vector<std::shared_ptr<UserCharacterModel>> Among = {};  // the cards that the player can page through; none: all
  bool Breaks = false;                                          // opens the tab of the limit break
};

namespace SceneNames {
inline constexpr Screen<CardToGrow> CharacterStrength{"CharacterStrength"};
inline constexpr Screen<CardToSee> CharacterDetail{"CharacterDetail"};
}  // namespace SceneNames
