#pragma once

#include "game/master/player_rows.h"
#include "game/net/base_data_model.h"

// The entries of the collection, by their kinds.
struct UserLibraryItem {
  RECORD((int, ItemId, "item_id"), (int, Count, "count"))
};

struct UserLibraryCharacter {
  RECORD((int, CharacterCardId, "character_card_id"), (std::string, RegisterDate, "registerDate"))

  bool IsNew = false;  // wears the NEW mark
};

struct UserLibrarySecretCard {
  RECORD((int, SecretCardId, "secret_card_id"), (std::string, RegisterDate, "registerDate"),
         (int, QuestEpId, "quest_ep_id"))

  bool IsNew = false;  // wears the NEW mark
};

struct UserLibraryTagSkill {
  RECORD((int, TagSkillId, "tag_id"), (std::string, RegisterDate, "registerDate"))

  bool IsNew = false;  // wears the NEW mark
};

struct UserLibraryAchievement {
  RECORD((int, AchievementId, "achievement_id"), (std::string, RegisterDate, "registerDate"))

  bool IsNew = false;  // wears the NEW mark
};

// The bonus that a part of the collection has reached.
struct UserLibraryBonus {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"), (int, BonusCount, "bonusCount"),
         (std::string, UpdateDate, "updateDate"))

  bool IsNew = false;  // wears the NEW mark
};

// The player's collection. Its own notice tells what is new in it.
struct UserLibraryModel : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<UserLibraryItem>, LibraryItems, "libItems"),
            (std::vector<UserLibraryCharacter>, LibraryCharacters, "libCharacters"),
            (std::vector<UserLibrarySecretCard>, LibrarySecretCards, "libSecretCharacters"),
            (std::vector<UserLibraryTagSkill>, LibraryTagSkills, "libTagSkills"),
            (std::vector<UserLibraryAchievement>, LibraryAchievements, "libAchievements"),
            (std::vector<UserLibraryBonus>, LibraryBonuses, "libBonus"))
};
