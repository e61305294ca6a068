#pragma once

#include "engine/base/record.h"
#include "game/master/character_enums.h"

// Sets of cards that skills, quests and events aim at.

// m_target_group: a card belongs to it when it meets every criterion; -1 means that one does not matter.
struct TargetGroupModel {
  RECORD((int, TargetGroupId, "target_group_id"), (int, CardGroupId, "card_group_id"),
         (int, CharacterGroupId, "character_group_id"), (int, SeriesGroupId, "series_group_id"),
         (int, RarityGroupId, "rarity_group_id"),
         (CharacterEnums::Style, Style, "style"),  // the style itself, no group
         (int, AttributeGroupId, "attribute_group_id"), (int, AttitudeGroupId, "attitude_group_id"))
};

// m_card_group. Here and below, a group is all rows with its id.
struct CardGroupModel {
  RECORD((int, CardGroupId, "card_group_id"), (int, CharacterCardId, "character_card_id"))
};

// m_character_group
struct CharacterGroupModel {
  RECORD((int, CharacterGroupId, "character_group_id"), (int, CharacterId, "character_id"))
};

// m_series_group
struct SeriesGroupModel {
  RECORD((int, SeriesGroupId, "series_group_id"), (int, SeriesId, "series_id"))
};

// m_rarity_group
struct RarityGroupModel {
  RECORD((int, RarityGroupId, "rarity_group_id"), (CharacterEnums::Rarity, Rarity, "rarity"))
};

// m_attribute_group
struct AttributeGroupModel {
  RECORD((int, AttributeGroupId, "attribute_group_id"), (CharacterEnums::Attribute, Attribute, "attribute"))
};

// m_attitude_group
struct AttitudeGroupModel {
  RECORD((int, AttitudeGroupId, "attitude_group_id"), (CharacterEnums::Attitude, Attitude, "attitude"))
};

// m_parameter_group: what an effect changes.
struct ParameterGroupModel {
  RECORD((int, ParameterGroupId, "parameter_group_id"), (CharacterEnums::Parameter, Parameter, "parameter"))
};

// m_tag_group: the tag skills of an appearance.
struct TagGroupModel {
  RECORD((int, TagGroupId, "tag_group_id"), (int, TagId, "tag_id"))
};
