#pragma once

#include "game/master/card_rows.h"
#include "game/master/skill_rows.h"

// How often the enemy on a panel of a limit-break sheet was fought and beaten.
struct UserLimitBreakPanel {
  RECORD((int, LimitBreakSheet, "limit_break_sheet"), (int, EnemyPanelNum, "enemy_panel_num"),
         (int, PlayCount, "playCount"), (int, ClearCount, "clearCount"))
};

// A card of the player. Everything refers to it by ObjectCd.
struct UserCharacterModel {
  RECORD((std::string, ObjectCd, "_id"), (int, CharacterCardId, "character_card_id"), (int, Exp, "exp"),
         (int, Level, "level"), (int, LimitBreak, "limitBreak"),  // sheets that were cleared
         (std::vector<UserLimitBreakPanel>, LimitBreakPanels, "limitBreakPanels"),
         (int, AbilityLevel1, "ability_1_level"), (int, AbilityLevel2, "ability_2_level"),
         (int, AbilityLevel3, "ability_3_level"),  // levels of skills: below 1 means that the card lacks it
         (int, SpecialAttackLevel, "special_attack_level"), (int, overdriveAttackLevel, "overdrive_attack_level"),
         (std::string, RegisterDate, "registerDate"), (int, isProtect, "isProtect"))

  // The rows that describe it; null until the tables are there.
  const CharacterCardModel* CharacterCardMaster = nullptr;
  const CharacterSeriesAppearanceModel* CharacterSeriesAppearanceMaster = nullptr;
  const CharacterSeriesModel* CharacterSeriesMaster = nullptr;
  const CharacterModel* CharacterMaster = nullptr;
  std::vector<const CardLevelGroupModel*> LevelGroupMasters;
  std::vector<const LimitBreakModel*> LimitBreakModels;
  std::vector<const TagModel*> TagModels;
  std::vector<const SkillBonusModel*> SkillBonusModels;

  // What screens note on it.
  bool ShouldLimitBreakBadge = false, ShouldSkillFortifyBadge = false;
  bool IsFavorite = false;
  bool CanDeckSet = false, CanLinkSet = false;  // into the slot that is being filled
  bool InDeckSlot = false, InDeckLink = false;  // of the deck on show
  bool IsExchangeCharacterTarget = false;       // chosen to be sold
  bool IsTraining = false;
  bool CanOverrideLimitBreak = false;  // can take over the panels that a card of lower rarity has cleared
  int BulkChangeIndex = -1;            // its turn among the cards chosen for a deck, from 1
  bool IsCatalogSpec = false;          // not owned: shows what the card can become
};
