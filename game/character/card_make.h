// Cards that nobody owns: in draws, in lists of all cards, of other players.
#pragma once
#include "game/card/user_character_model.h"
#include "game/player/user_cache_model.h"

struct CardSpec {
  int CardId, Level, LimitBreak = 0;
  int Ability1 = 1, Ability2 = 1, Ability3 = 0, SpecialAttack = 0, OverdriveAttack = 0;
};
UserCharacterModel CreateCharacter(const CardSpec& spec);
// As good as the card can become.
UserCharacterModel CreateByCatalog(const CharacterCardModel& card);
// The card that another player shows; nothing when there is none.
std::optional<UserCharacterModel> FavoriteCharacterOf(const UserCacheModel& player);
