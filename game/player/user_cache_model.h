#pragma once

#include "game/player/config_model.h"
#include "game/player/user_deck_model.h"

// A card of another player.
struct UserCacheCharacterModel {
  RECORD((std::string, Id, "_id"), (int, Level, "level"), (int, Exp, "exp"), (int, LimitBreak, "limitBreak"),
         (int, Ability1Level, "ability1Level"), (int, Ability2Level, "ability2Level"),
         (int, Ability3Level, "ability3Level"), (int, SpecialAttackLevel, "special_attack_level"),
         (int, OverdriveAttackLevel, "overdrive_attack_level"), (int, ProtectFlag, "isProtect"),
         (std::string, UserCd, "userCd"), (int, CharacterCardId, "character_card_id"),
         (std::string, RegisterDate, "registerDate"))
};

// What friends and guild members see of a player.
struct UserCacheModel {
  RECORD((std::string, Id, "_id"), (std::string, DisplayId, "displayId"), (std::string, UserName, "userName"),
         (int, Level, "level"), (int, Exp, "exp"), (int, Gold, "gold"), (std::string, LastLoginDate, "lastLoginDate"),
         (std::string, FavoriteCharacterCd, "favoriteCharacterCd"), (ConfigModel, Config, "config"),
         (std::vector<UserDeckModel>, Decks, "decks"), (std::vector<UserCacheCharacterModel>, Characters, "characters"),
         (std::optional<int>, GuildId, "guildId"))
};
