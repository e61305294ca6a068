#pragma once

#include <memory>

#include "game/card/card_values.h"
#include "game/card/user_skill_models.h"
#include "game/master/card_rows.h"

// How often the enemy on a panel of a limit-break sheet was fought and beaten.
struct UserLimitBreakPanel {
  RECORD((int, LimitBreakSheet, "limit_break_sheet"), (int, EnemyPanelNum, "enemy_panel_num"),
         (int, PlayCount, "playCount"), (int, ClearCount, "clearCount"))
};

// A card, as the server sends it. Everything refers to it by ObjectCd. What its owner does with it stands in the
// owner's record (character/players_cards.h).
struct UserCharacterModel {
  RECORD((std::string, ObjectCd, "_id"), (int, CharacterCardId, "character_card_id"), (int, Exp, "exp"),
         (int, Level, "level"), (int, LimitBreak, "limitBreak"),  // sheets that were cleared
         (std::vector<UserLimitBreakPanel>, LimitBreakPanels, "limitBreakPanels"),
         (int, AbilityLevel1, "ability_1_level"), (int, AbilityLevel2, "ability_2_level"),
         (int, AbilityLevel3, "ability_3_level"),  // levels of skills: below 1 means that the card lacks it
         (int, SpecialAttackLevel, "special_attack_level"), (int, overdriveAttackLevel, "overdrive_attack_level"),
         (std::string, RegisterDate, "registerDate"), (int, ProtectFlag, "isProtect"))  // 1: the player has locked it

  // The rows that its id leads to. Blank for the id 0, and until there are tables.
  const CharacterCardModel& CharacterCardMaster() const;
  const CharacterSeriesAppearanceModel& CharacterSeriesAppearanceMaster() const;
  const CharacterSeriesModel& CharacterSeriesMaster() const;
  const CharacterModel& CharacterMaster() const;
  const std::vector<const TagModel*>& TagModels() const;

  CharacterEnums::Rarity Rarity() const { return CharacterCardMaster().Rarity; }
  CharacterEnums::Race Race() const { return CharacterMaster().RaceType; }
  CharacterEnums::Attribute Attribute() const { return CharacterSeriesAppearanceMaster().Attribute; }
  CharacterEnums::Attitude Attitude() const { return CharacterSeriesAppearanceMaster().Attitude; }
  CharacterEnums::Style Style() const { return CharacterSeriesAppearanceMaster().Style; }
  const std::string& NickName() const { return CharacterSeriesAppearanceMaster().NickName; }
  const std::string& Name() const { return CharacterSeriesAppearanceMaster().CardName; }
  bool IsProtect() const { return ProtectFlag == 1; }
  void ToggleProtectStatus() { ProtectFlag = IsProtect() ? 0 : 1; }

  std::shared_ptr<const SecretBonus> SecretCards;  // of the owner's collection; null: it adds nothing
  bool IsCatalogSpec = false;                      // not owned: shows what the card can become

  // ---- levels and values (card_stats.cpp)
  int MaxLevel() const;      // with every limit break
  int UserMaxLevel() const;  // with those it has
  bool IsLevelMax() const { return Level == UserMaxLevel(); }
  int GetCurrentLevelExp() const;              // experience within the level; -1 when there is no such level
  int GetNextLevelExp() const;                 // that the level takes
  int GetTrainingNextLevel(int addExp) const;  // reached with so much more experience

  // By level; with what skills add; with what the collection adds, too. TeamPlace knows what a team adds.
  CardStats Stats() const;
  CardStats SkillBonusedStats() const;
  CardStats ViewDeckStats() const;
  int BoostGaugeDuration() const;
  int BoostGaugeScaleFactor() const;

  int TotalPowerOf(CardStats stats) const;  // with this card's skills
  int GetTrainingPower() const { return TotalPowerOf(SkillBonusedStats()); }
  int GetViewDeckTotalPower() const { return TotalPowerOf(ViewDeckStats()); }

  // ---- skills (card_skills.cpp)
  UserAbilityModel Ability1() const;
  UserAbilityModel Ability2() const;
  std::optional<UserAbilityModel> Ability3() const;
  std::optional<UserAttackModel> SpecialAttack() const;
  std::optional<UserAttackModel> OverdriveAttack() const;
  int OverdriveAttackLevel() const;
  int TotalSkillLevel() const;
  int TotalSkillMaxLevel() const;
  bool IsSkillLevelsMax() const { return TotalSkillLevel() >= TotalSkillMaxLevel(); }
  std::vector<UserAbilityModel> ActiveAbilities() const;  // the third one only works for supporters
  std::string TransformSpecialAttackDescription() const;  // with the damage of the motion that it names
  std::string OverdriveDescription() const;

  // ---- limit break (card_limit_break.cpp): sheets of nine enemies
  FoundRows<LimitBreakModel> LimitBreakSheetRows(int sheet) const;
  const LimitBreakModel* GetLimitBreak(int sheet, int panel) const;  // or null
  bool IsLimitBreakMaxedOut() const;
  bool IsSheetCleared(int sheet) const { return LimitBreak >= sheet; }
  bool IsTargetPanelPlayable(int sheet) const { return sheet == LimitBreak + 1; }
  int FindLimitBreakCapableSheet() const;
  std::pair<int, int> DefineTargetLimitBreakStatus(const LimitBreakModel& row) const;  // clears, and those needed
  bool IsTargetEnemyFinishedForLimitBreak(int sheet, int panel) const;
  bool IsTargetLimitBreakPanelReadyToExecute(int sheet) const;
  bool IsTargetLimitBreakPanelReadyToExecute() const {
    return IsTargetLimitBreakPanelReadyToExecute(FindLimitBreakCapableSheet());
  }
  bool CanLimitBreakPerformable() const;
  bool CanYouOverrideLimitBreakPanelBy(const UserCharacterModel& giver) const;

  int SellPrice() const;  // exchange points
};
