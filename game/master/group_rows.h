#pragma once

#include "game/enums/character_enums.h"
#include "game/master/table.h"

// Sets of cards, to which skills, quests and events refer.

// The cards that meet all criteria. -1: the criterion is ignored.
struct TargetGroupModel {
  RECORD((int, TargetGroupId, "target_group_id"), (int, CardGroupId, "card_group_id"),
         (int, CharacterGroupId, "character_group_id"), (int, SeriesGroupId, "series_group_id"),
         (int, RarityGroupId, "rarity_group_id"),
         (CharacterEnums::Style, Style, "style"),  // a style, not the id of a group
         (int, AttributeGroupId, "attribute_group_id"), (int, AttitudeGroupId, "attitude_group_id"))
};
inline constexpr Table<TargetGroupModel, &TargetGroupModel::TargetGroupId> TargetGroupMap{"m_target_group"};

// Here and below, a group consists of all rows with its id.
struct CardGroupModel {
  RECORD((int, CardGroupId, "card_group_id"), (int, CharacterCardId, "character_card_id"))
};
inline constexpr Groups<CardGroupModel, &CardGroupModel::CardGroupId> CardGroupMap{"m_card_group"};

struct CharacterGroupModel {
  RECORD((int, CharacterGroupId, "character_group_id"), (int, CharacterId, "character_id"))
};
inline constexpr Groups<CharacterGroupModel, &CharacterGroupModel::CharacterGroupId> CharacterGroupMap{
    "m_character_group"};

struct SeriesGroupModel {
  RECORD((int, SeriesGroupId, "series_group_id"), (int, SeriesId, "series_id"))
};
inline constexpr Groups<SeriesGroupModel, &SeriesGroupModel::SeriesGroupId> SeriesGroupMap{"m_series_group"};

struct RarityGroupModel {
  RECORD((int, RarityGroupId, "rarity_group_id"), (CharacterEnums::Rarity, Rarity, "rarity"))
};
inline constexpr Groups<RarityGroupModel, &RarityGroupModel::RarityGroupId> RarityGroupMap{"m_rarity_group"};

struct AttributeGroupModel {
  RECORD((int, AttributeGroupId, "attribute_group_id"), (CharacterEnums::Attribute, Attribute, "attribute"))
};
inline constexpr Groups<AttributeGroupModel, &AttributeGroupModel::AttributeGroupId> AttributeGroupMap{
    "m_attribute_group"};

struct AttitudeGroupModel {
  RECORD((int, AttitudeGroupId, "attitude_group_id"), (CharacterEnums::Attitude, Attitude, "attitude"))
};
inline constexpr Groups<AttitudeGroupModel, &AttitudeGroupModel::AttitudeGroupId> AttitudeGroupMap{"m_attitude_group"};

// The values that an effect changes.
struct ParameterGroupModel {
  RECORD((int, ParameterGroupId, "parameter_group_id"), (CharacterEnums::Parameter, Parameter, "parameter"))
};
inline constexpr Groups<ParameterGroupModel, &ParameterGroupModel::ParameterGroupId> ParameterGroupMap{
    "m_parameter_group"};

// The tag skills of an appearance.
struct TagGroupModel {
  RECORD((int, TagGroupId, "tag_group_id"), (int, TagId, "tag_id"))
};
inline constexpr Groups<TagGroupModel, &TagGroupModel::TagGroupId> TagGroupMap{"m_tag_group"};
