#pragma once

#include "game/enums/content_type.h"
#include "game/enums/misc_enums.h"
#include "game/master/table.h"

// Battles against other players.

// A rank. The ranks of a league follow each other, and each spans ThresholdPoint points.
struct LeagueRankModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (MiscEnums::LeagueType, LeagueType, "league_type"),
         (std::string, RankName, "rank_name"), (int, RankHierarchy, "rank_hierarchy"),  // number of stars on the badge
         (int, ThresholdPoint, "threshold_point"), (int, NextSeasonDecreasePoint, "next_season_decrease_point"))
};
inline constexpr Groups<LeagueRankModel, &LeagueRankModel::LeagueType> LeagueRankMap{"m_league_rank"};

// A reward for a place in the ranking. Here and below, an EventId above 0 marks the reward of an event.
struct LeagueRankingRewardModel {
  RECORD((MiscEnums::LeagueType, LeagueType, "league_type"), (int, RankingFrom, "ranking_from"),
         (int, RankingTo, "ranking_to"), (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};
inline constexpr Groups<LeagueRankingRewardModel, &LeagueRankingRewardModel::LeagueType> LeagueRankingRewardMap{
    "m_league_ranking_reward"};

// A reward for the rank at the end of a season.
struct LeagueSeasonRewardModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};
inline constexpr Groups<LeagueSeasonRewardModel, &LeagueSeasonRewardModel::LeagueRankId> LeagueSeasonRewardMap{
    "m_league_season_reward"};

// A reward for each battle that is won at this rank.
struct LeagueWinRewardModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, EventId, "event_id"))
};
inline constexpr Groups<LeagueWinRewardModel, &LeagueWinRewardModel::LeagueRankId> LeagueWinRewardMap{
    "m_league_win_reward"};

// A week with a bonus for some cards and with limits on the cards that may fight.
struct LeagueEventModel {
  RECORD((int, EventId, "event_id"), (std::string, ReleaseAt, "release_at"),
         (MiscEnums::LeagueType, LeagueType, "league_type"),
         (int, LeagueBuffTargetGroupId, "league_buff_target_group_id"),
         (int, LeagueBuffTargetParameterGroupId, "league_buff_target_parameter_group_id"),
         (int, LeagueBuffScaleFactor, "league_buff_scale_factor"),
         (int, LimitedTargetGroupId, "limited_target_group_id"),  // negative: no limit, also for the next one
         (int, BannedTargetGroupId, "banned_target_group_id"))
};
inline constexpr Groups<LeagueEventModel, &LeagueEventModel::LeagueType> LeagueEventMap{"m_league_event"};

// Not used: the leagues' opponents are residents of the server.
struct LeagueNpcModel {
  RECORD((int, LeagueRankId, "league_rank_id"), (std::string, DeckName, "deck_name"), (int, Npc1, "npc_1"),
         (int, Npc2, "npc_2"), (int, Npc3, "npc_3"), (int, Npc4, "npc_4"), (int, Npc5, "npc_5"))
};
inline constexpr Groups<LeagueNpcModel, &LeagueNpcModel::LeagueRankId> LeagueNpcMap{"m_league_npc"};

// A card for exhibition matches. IsPlayable is 1 for the player's cards, 0 for the opponent's.
struct ExhibitionModel {
  RECORD((int, MCharacterCardId, "m_character_card_id"),  // id of a ContentableCardModel
         (int, IsPlayable, "is_playable"))
};
inline constexpr PlainTable<ExhibitionModel> ExhibitionMasters{"m_exhibition"};

// The period of a battleship event.
struct BattleShipModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};
inline constexpr PlainTable<BattleShipModel> BattleShipMasters{"m_battle_ship"};

// The hours in which opponents can be found.
struct BattleShipMatchingModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};
inline constexpr Groups<BattleShipMatchingModel, &BattleShipMatchingModel::BattleShipId> BattleShipMatchingMap{
    "m_battle_ship_matching"};

struct BattleShipRankingRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (int, RankingFrom, "ranking_from"), (int, RankingTo, "ranking_to"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"))
};
inline constexpr Groups<BattleShipRankingRewardModel, &BattleShipRankingRewardModel::BattleShipId>
    BattleShipRankingRewardMap{"m_battle_ship_ranking_reward"};

struct BattleShipWinRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"), (int, GuildPoint, "guild_point"))
};
inline constexpr Groups<BattleShipWinRewardModel, &BattleShipWinRewardModel::BattleShipId> BattleShipWinRewardMap{
    "m_battle_ship_win_reward"};

// A reward for reaching BattlePoint points.
struct BattleShipAchievementRewardModel {
  RECORD((int, BattleShipId, "battle_ship_id"), (int, BattlePoint, "battle_point"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"))
};
inline constexpr Groups<BattleShipAchievementRewardModel, &BattleShipAchievementRewardModel::BattleShipId>
    BattleShipAchievementRewardMap{"m_battle_ship_achievement"};
