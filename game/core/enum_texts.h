// The names of master data values on the screens. An unknown value has an empty name, unless the comment names another.
#pragma once
#include <string_view>

#include "game/enums/character_enums.h"
#include "game/enums/misc_enums.h"
#include "game/enums/time_enums.h"
#include "game/enums/transition_enums.h"

std::string_view ToWeekDayString(TimeEnums::DOW day);                  // 日曜日; else デイリー
std::string_view GetTargetNameFrom(CharacterEnums::AbilityType type);  // stands before its value: +, - or 時間短縮
std::string_view GetTargetParameterName(CharacterEnums::Parameter parameter);  // 体力
std::string_view ToTransitionString(TransitionEnums::TransitionTo target);     // マイページ; else 不明
std::string_view GuildPolicyTitle(int policyId);                               // 初心者歓迎
std::string_view GuildPolicyTitle(std::string_view policyId);                  // as the guild's chat sends it

// The kind of an item is written in its id: 2001 is gold.
MiscEnums::ItemType DefineItemType(int itemId);

std::string_view ToAttributeString(CharacterEnums::Attribute attribute);  // 力; also for an unknown one
std::string_view ToAttitudeString(CharacterEnums::Attitude attitude);     // 熱血
