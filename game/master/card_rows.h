#pragma once

#include "game/enums/character_enums.h"
#include "game/enums/ingame_enums.h"
#include "game/master/table.h"

// Cards: a card (m_character_card) shows an appearance of a character in a series.

// A person, in all series and on all cards.
struct CharacterModel {
  RECORD((int, CharacterId, "character_id"), (int, CharacterGroup, "character_group"),
         (std::string, CharacterName, "character_name"), (std::string, CharacterShortName, "character_short_name"),
         (CharacterEnums::Race, RaceType, "race_type"), (std::string, CvName, "cv_name"))
};
inline constexpr Table<CharacterModel, &CharacterModel::CharacterId> CharacterMap{"m_character"};

struct SeriesModel {
  RECORD((int, SeriesId, "series_id"), (std::string, SeriesName, "series_name"),
         (std::string, SeriesShortName, "series_short_name"))
};
inline constexpr Table<SeriesModel, &SeriesModel::SeriesId> SeriesMap{"m_series"};

// A character in a series.
struct CharacterSeriesModel {
  RECORD((int, CharacterSeriesId, "character_series_id"), (int, CharacterId, "character_id"),
         (int, SeriesId, "series_id"))
};
inline constexpr Table<CharacterSeriesModel, &CharacterSeriesModel::CharacterSeriesId> CharacterSeriesMap{
    "m_character_series"};

// The data that all cards of a character in a series share. Not used: DistanceNear, DistanceFar.
struct CharacterSeriesAppearanceModel {
  RECORD((int, CharacterAppearanceId, "character_appearance_id"), (int, CharacterSeriesId, "character_series_id"),
         (std::string, CardName, "card_name"), (std::string, NickName, "nick_name"),
         (std::string, DescriptionR, "description_r"), (std::string, DescriptionSr, "description_sr"),
         (CharacterEnums::Style, Style, "style"), (CharacterEnums::Attribute, Attribute, "attribute"),
         (CharacterEnums::Attitude, Attitude, "attitude"), (int, TagGroupId, "tag_group_id"),
         (int, ExpGrowFacter, "exp_grow_facter"),  // 1000: linear growth
         (int, CardLevelGroupId, "card_level_group_id"), (int, LimitBreakId, "limit_break_id"),
         (int, VoicePattern, "voice_pattern"), (int, DistanceNear, "distance_near"), (int, DistanceFar, "distance_far"),
         (IngameEnums::AIDelayType, DelayType, "delay_type"), (int, Speed, "speed"),
         (std::string, Comment, "card_comment"),  // for cards up to R+; CommentSR is for SR and above
         (std::string, CommentSR, "card_comment_sr"))
};
inline constexpr Table<CharacterSeriesAppearanceModel, &CharacterSeriesAppearanceModel::CharacterAppearanceId>
    CharacterSeriesAppearanceMap{"m_character_series_appearance"};

// One card. Its values grow from Min at level 1 to Max at the highest level of its rarity. Not used: MinSpd, MaxSpd,
// GutsBoostGaugeScaleFactor.
struct CharacterCardModel {
  RECORD((int, CharacterCardId, "character_card_id"), (int, CharacterAppearanceId, "character_appearance_id"),
         (CharacterEnums::Rarity, Rarity, "rarity"), (int, CharacterSellId, "character_sell_id"),
         (std::string, ReleaseAt, "release_at"),  // empty: not released
         (int, AbilityId1, "ability_id_1"), (int, AbilityId2, "ability_id_2"),
         (int, AbilityId3, "ability_id_3"),  // below 1: no skill
         (int, SkillBonusId, "skill_bonus_id"), (int, NormalAttackId, "normal_attack_id"),
         (int, DashAttackId, "dash_attack_id"), (int, PowerfulAttackId, "powerful_attack_id"),
         (int, SpecialAttackId, "special_attack_id"), (int, GuardId, "guard_id"), (int, BackStepId, "back_step_id"),
         (int, OverdriveAttackId, "overdrive_attack_id"), (int, SpecialAttackRecastTime, "special_attack_recast_time"),
         (int, MinHp, "min_hp"), (int, MinAtk, "min_atk"), (int, MinDef, "min_def"), (int, MinSpd, "min_spd"),
         (int, MinBoostGaugeScaleFactor, "min_boost_gauge_scale_factor"),
         (int, MinBoostGaugeDuration, "min_boost_gauge_duration"), (int, MaxHp, "max_hp"), (int, MaxAtk, "max_atk"),
         (int, MaxDef, "max_def"), (int, MaxSpd, "max_spd"),
         (int, MaxBoostGaugeScaleFactor, "max_boost_gauge_scale_factor"),
         (int, MaxBoostGaugeDuration, "max_boost_gauge_duration"),
         (int, GutsDamageScaleFactor, "guts_damage_scale_factor"),
         (int, GutsBoostGaugeScaleFactor, "guts_boost_gauge_scale_factor"), (int, IsEvent, "is_event"))
};
inline constexpr Table<CharacterCardModel, &CharacterCardModel::CharacterCardId> CharacterCardMap{"m_character_card"};

// One of the items that selling a card gives, and how many of it.
struct CharacterSellModel {
  RECORD((int, CardSellGroupId, "card_sell_group_id"), (int, ItemId, "item_id"), (int, Value, "value"))
};
inline constexpr Groups<CharacterSellModel, &CharacterSellModel::CardSellGroupId> CharacterSellMap{"m_character_sell"};

// A card with fixed levels, for rewards and exhibition matches.
struct ContentableCardModel {
  RECORD((int, ContentableCardId, "contentable_card_id"), (int, CharacterCardId, "character_card_id"),
         (int, Level, "level"), (int, Ability1Level, "ability_1_level"), (int, Ability2Level, "ability_2_level"),
         (int, Ability3Level, "ability_3_level"), (int, SpecialAttackLevel, "special_attack_level"),
         (int, OverdriveAttackLevel, "overdrive_attack_level"), (int, LimitBreakSheetClear, "limit_break_sheet_clear"))
};
inline constexpr Table<ContentableCardModel, &ContentableCardModel::ContentableCardId> ContentableCardMap{
    "m_contentable_card"};

// Not used: new players get what is in newcomer.json.
struct InitCustomModel {
  RECORD((int, NavigatorAsset, "navigator_asset"), (int, NavigatorClothesAsset, "navigator_clothes_asset"),
         (int, BgImage, "bg_image"), (int, BgmSoundEvent, "bgm_sound_event"))
};
inline constexpr PlainTable<InitCustomModel> InitCustomMasters{"m_init_customize"};

// The total experience at which cards of this group reach a level.
struct CardLevelGroupModel {
  RECORD((int, CardLevelGroupId, "card_level_group_id"), (int, Level, "level"), (int, Exp, "exp"))
};
inline constexpr Groups<CardLevelGroupModel, &CardLevelGroupModel::CardLevelGroupId> CardLevelGroupMap{
    "m_card_level_group"};

// One of the nine enemies on a sheet. Clearing a whole sheet raises the limit break of the card by one.
struct LimitBreakModel {
  RECORD((int, LimitBreakId, "limit_break_id"), (int, LimitBreakSheet, "limit_break_sheet"),
         (int, EnemyPanelNum, "enemy_panel_num"), (int, QuestEpId, "quest_ep_id"),
         (int, QuestDifficulty, "quest_difficulty"),
         (int, CanYouContinue, "is_continue"),  // 1: shown as a battle that cannot be continued
         (int, ClearCount, "clear_count"),      // clears that finish the panel
         (int, LevelControl, "level_control"),  // the episode to be cleared first; -1: none
         (int, GuildClear, "guild_clear"))
};
inline constexpr Groups<LimitBreakModel, &LimitBreakModel::LimitBreakId, &LimitBreakModel::LimitBreakSheet>
    LimitBreakMap{"m_limit_break"};
