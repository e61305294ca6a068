// Single numbers and dates of the master data.
#pragma once
#include "game/core/display_texts.h"
#include "game/master/title_rows.h"

inline int ConstOr(std::string_view key, int fallback) {
  const ConstModel* row = ConstMap.Find(key);
  return row ? row->Value : fallback;
}

// Friends, and requests that wait for an answer.
inline int FriendRequestLimitCount() { return ConstOr("friend_request_count_limit", -1); }
// Thousandths of its values that a linked card passes on, and what is added when the two have something in common.
inline int CharacterLinkParameterRise() { return ConstOr("deck_link_parameter_rise_value", 0); }
inline int CharacterLinkSameCharacterBonus() { return ConstOr("deck_link_bonus_value_character", 0); }
inline int CharacterLinkAttributeBonus() { return ConstOr("deck_link_bonus_value_attribute", 0); }
inline int CharacterLinkAttitudeBonus() { return ConstOr("deck_link_bonus_value_attitude", 0); }
// The most cards that a player can have room for.
inline int CardFrameLimitCount() { return ConstOr("card_frame_limit_count", 0); }
// Hours of a training that one unit of its price skips.
inline int TrainingSkipHoursFraction() { return ConstOr("training_skip_time", 2); }
// Gems for one credit.
inline int CreditUnit() { return ConstOr("credit_recovery_resources_count", 1); }
// Seconds that a credit is in use once a quest has begun.
inline int CreditUseTime() { return ConstOr("credit_use_time", 1800); }
// Seconds.
inline int PvpBattleTime() { return ConstOr("pvp_battle_time", 180); }

// Whether a function that opens on a date is open; without a date it never is.
inline bool IsOpenSince(std::string_view key) {
  const ConstStringModel* row = ConstStringMap.Find(key);
  return row && !row->Value.empty() && IsWithinDuration(row->Value, "");
}
inline bool CanGuildLiberate() { return IsOpenSince("guild"); }
inline bool CanLeagueLiberate(bool sLeague) { return IsOpenSince(sLeague ? "league_s" : "league_a"); }
