// Single values of the master data.
#pragma once
#include "game/core/display_texts.h"
#include "game/master/title_rows.h"

inline int ConstOr(std::string_view key, int fallback) {
  const ConstModel* row = ConstMap.Find(key);
  return row ? row->Value : fallback;
}

// The limit for friends, and separately for open friend requests.
inline int FriendRequestLimitCount() { return ConstOr("friend_request_count_limit", -1); }
// The share of a linked card's values that is passed on, in thousandths, and the bonuses when both cards have something
// in common.
inline int CharacterLinkParameterRise() { return ConstOr("deck_link_parameter_rise_value", 0); }
inline int CharacterLinkSameCharacterBonus() { return ConstOr("deck_link_bonus_value_character", 0); }
inline int CharacterLinkAttributeBonus() { return ConstOr("deck_link_bonus_value_attribute", 0); }
inline int CharacterLinkAttitudeBonus() { return ConstOr("deck_link_bonus_value_attitude", 0); }
// The upper limit for the number of cards that a player can buy room for.
inline int CardFrameLimitCount() { return ConstOr("card_frame_limit_count", 0); }
// The hours of training that one unit of the price skips.
inline int TrainingSkipHoursFraction() { return ConstOr("training_skip_time", 2); }
// Gems for one credit.
inline int CreditUnit() { return ConstOr("credit_recovery_resources_count", 1); }
// Seconds that a credit stays in use after a quest has started.
inline int CreditUseTime() { return ConstOr("credit_use_time", 1800); }
// In seconds.
inline int PvpBattleTime() { return ConstOr("pvp_battle_time", 180); }

// Whether a function with an opening date is open. Without a date it is closed.
inline bool IsOpenSince(std::string_view key) {
  const ConstStringModel* row = ConstStringMap.Find(key);
  return row && !row->Value.empty() && IsWithinDuration(row->Value, "");
}
inline bool CanGuildLiberate() { return IsOpenSince("guild"); }
inline bool CanLeagueLiberate(bool sLeague) { return IsOpenSince(sLeague ? "league_s" : "league_a"); }
