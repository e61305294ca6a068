// Makes cards that are not in the player's record: for draws, catalogues and other players.
#pragma once
#include "game/card/user_character_model.h"
#include "game/player/user_cache_model.h"

struct CardSpec {
  int CardId, Level, LimitBreak = 0;
  int Ability1 = 1, Ability2 = 1, Ability3 = 0, SpecialAttack = 0, OverdriveAttack = 0;
};
UserCharacterModel CreateCharacter(const CardSpec& spec);
// Creates a card at its highest level, with all skills at their maximum.
UserCharacterModel CreateByCatalog(const CharacterCardModel& card);
// The favourite card of another player; nothing without one.
std::optional<UserCharacterModel> FavoriteCharacterOf(const UserCacheModel& player);
