#pragma once

#include "engine/base/record.h"
#include "game/master/content_type.h"
#include "game/master/misc_enums.h"

// Battles against other players.

// m_league_rank: the ranks of a league lie one above the other, each ThresholdPoint wide.
struct LeagueRankModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (MiscEnums::LeagueType, LeagueType, "league_type"),
         (std::string, RankName, "rank_name"), (int, RankHierarchy, "rank_hierarchy"),  // stars on the badge
         (int, ThresholdPoint, "threshold_point"), (int, NextSeasonDecreasePoint, "next_season_decrease_point"))
};

// m_league_ranking_reward. Here and below, an EventId above 0 marks the reward of an event.
struct LeagueRankingRewardModel {
  RECORD((MiscEnums::LeagueType, LeagueType, "league_type"), (int, RankingFrom, "ranking_from"),
         (int, RankingTo, "ranking_to"), (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};

// m_league_season_reward: for the rank at the end of a season.
struct LeagueSeasonRewardModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};

// m_league_win_reward: for each battle won at a rank.
struct LeagueWinRewardModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};

// m_league_event: a week with a buff and with limits on who may fight.
struct LeagueEventModel {
  RECORD((int, EventId, "event_id"), (std::string, ReleaseAt, "release_at"),
         (MiscEnums::LeagueType, LeagueType, "league_type"),
         (int, LeagueBuffTargetGroupId, "league_buff_target_group_id"),
         (int, LeagueBuffTargetParameterGroupId, "league_buff_target_parameter_group_id"),
         (int, LeagueBuffScaleFactor, "league_buff_scale_factor"),
         (int, LimitedTargetGroupId, "limited_target_group_id"),  // negative: anyone may fight, as with the next
         (int, BannedTargetGroupId, "banned_target_group_id"))
};

// m_league_npc: a team of the computer.
struct LeagueNpcModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (std::string, DeckName, "deck_name"), (int, Npc1, "npc_1"),
         (int, Npc2, "npc_2"), (int, Npc3, "npc_3"), (int, Npc4, "npc_4"), (int, Npc5, "npc_5"))
};

// m_exhibition: a card of the exhibition matches; IsPlayable is 1 for the player's, 0 for the opponent's.
struct ExhibitionModel {
  RECORD((int, MCharacterCardId, "m_character_card_id"),  // a contentable card
         (int, IsPlayable, "is_playable"))
};

// m_battle_ship: when a battleship event runs.
struct BattleShipModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};

// m_battle_ship_matching: the hours at which opponents are found.
struct BattleShipMatchingModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};

// m_battle_ship_ranking_reward
struct BattleShipRankingRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (int, RankingFrom, "ranking_from"), (int, RankingTo, "ranking_to"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"))
};

// m_battle_ship_win_reward
struct BattleShipWinRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, GuildPoint, "guild_point"))
};

// m_battle_ship_achievement: for reaching BattlePoint.
struct BattleShipAchievementRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (int, BattlePoint, "battle_point"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"))
};
