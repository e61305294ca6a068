#pragma once

#include "game/player/user_response.h"

// What the client holds of the signed-in player. Cards and items are absent until they were loaded once.
struct UserModel {
  std::optional<UserInfoModel> Info;
  std::optional<std::vector<std::shared_ptr<UserCharacterModel>>> Characters;
  std::optional<std::vector<std::shared_ptr<UserItemModel>>> Items;
  std::vector<std::shared_ptr<UserDeckModel>> Decks;  // by DeckId
};
