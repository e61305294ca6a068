#pragma once

#include "game/enums/character_enums.h"
#include "game/enums/content_type.h"
#include "game/enums/mission_enums.h"
#include "game/enums/quest_enums.h"
#include "game/enums/time_enums.h"
#include "game/master/table.h"

// Quests: a series has stories, a story has episodes, an episode has waves of enemies.

// A series of stories. ExchangeId: the shop that takes its medals. Not used: DisplayOrder, EventLogoFileName, QuestBgm.
struct QuestSeriesModel {
  RECORD((int, QuestSeriesId, "quest_series_id"),  // the first digit is the menu that shows it
         (std::string, QuestSeriesName, "quest_series_name"), (QuestEnums::Category, QuestCategory, "quest_category"),
         (int, DisplayOrder, "display_order"), (TimeEnums::DOW, Dow, "dow"),  // 0 or less: every day
         (int, ClearLimit, "clear_limit"),                                    // clears in each term
         (TimeEnums::Term, ClearLimitDuration, "clear_limit_duration"),
         (std::string, RecommendImagePath, "recommend_image_path"),
         (std::string, EventLogoFileName, "event_logo_file_name"),
         (std::int64_t, RecommendCardId, "recommend_card_id"),  // above 0: a card that is useful here
         (std::string, QuestBgm, "quest_bgm"), (std::string, Webview, "webview"), (int, ExchangeId, "exchange_id"),
         (std::string, HostWords, "host_words"))  // words of the character who invites the player
};
inline constexpr Table<QuestSeriesModel, &QuestSeriesModel::QuestSeriesId> QuestSeriesMap{"m_quest_series"};

// A period in which a series is open.
struct QuestScheduleModel {
  RECORD((int, Id, "id"), (int, QuestSeriesId, "quest_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};
inline constexpr Groups<QuestScheduleModel, &QuestScheduleModel::QuestSeriesId> QuestScheduleMap{"m_quest_schedule"};

// A story. PlayerLevelForStory: the lowest level that may play it. Not used: MainStoryImagePath.
struct QuestStoryModel {
  RECORD((int, QuestStoryId, "quest_story_id"), (int, QuestSeriesId, "quest_series_id"), (int, StoryNum, "story_num"),
         (std::string, StoryName, "story_name"), (QuestEnums::Difficulty, QuestDifficulty, "quest_difficulty"),
         (int, IsContinue, "is_continue"),  // 0: a lost battle cannot be continued
         (int, MainStoryImagePath, "main_story_image_path"), (int, PlayerLevelForStory, "player_level_for_story"))
};
inline constexpr Table<QuestStoryModel, &QuestStoryModel::QuestStoryId> QuestStoryMap{"m_quest_story"};
inline constexpr Groups<QuestStoryModel, &QuestStoryModel::QuestSeriesId> QuestStoryGroupedMap{"m_quest_story"};

// An episode. Not used: SkipTicketId, SkipLimit.
struct QuestEpModel {
  RECORD((int, QuestEpId, "quest_ep_id"), (int, QuestStoryId, "quest_story_id"), (int, EpNum, "ep_num"),
         (int, QuestBattleId, "quest_battle_id"),                                      // id of its waves
         (int, QuestDetailId, "quest_detail_id"), (int, CreditCount, "credit_count"),  // credits for a start
         (int, TicketId, "ticket_id"), (int, TicketCount, "ticket_count"), (int, SkipTicketId, "skip_ticket_id"),
         (int, SkipLimit, "skip_limit"), (int, PlayerExp, "player_exp"), (int, Gold, "gold"),
         (int, CharacterExp, "character_exp"),
         (int, OverDriveInspireLotteryScaleFactor, "overdrive_inspire_lottery_scale_factor"),
         (int, BattleTime, "battle_time"), (int, QuestClearRewardGroupId, "quest_clear_reward_group_id"),
         (int, QuestMissionId, "quest_mission_id"), (int, QuestSecretMissionId, "quest_secret_mission_id"))
};
inline constexpr Table<QuestEpModel, &QuestEpModel::QuestEpId> QuestEpisodeMap{"m_quest_ep"};
inline constexpr Groups<QuestEpModel, &QuestEpModel::QuestStoryId> QuestEpisodesOfStory{"m_quest_ep"};

// The rules of an episode. Not used: IsCardSwitch, ForceChange.
struct QuestDetailModel {
  RECORD((int, QuestDetailId, "quest_detail_id"), (QuestEnums::FormationCapacity, Capacity, "capacity"),
         (int, IsFriendSupport, "is_friend_support"),  // 1: another player's card can be taken along
         (int, IsCardSwitch, "is_card_switch"),        // 1: fighters can be exchanged during the battle
         (int, ForceChange, "forced_change"),
         (int, QuestBuffTargetGroupId, "quest_buff_target_group_id"),  // negative: no bonus
         (CharacterEnums::Parameter, QuestBuffTargetParameter, "quest_buff_target_parameter"),
         (int, QuestBuffScaleFactor, "quest_buff_scale_factor"),  // thousandths; negative: no bonus
         (int, LimitedTargetGroupId, "limited_target_group_id"),  // -1: no limit, also for the next one
         (int, BannedTargetGroupId, "banned_target_group_id"))
};
inline constexpr Table<QuestDetailModel, &QuestDetailModel::QuestDetailId> QuestDetailMap{"m_quest_detail"};

// One wave of a battle. Not used: WaveNum, WaveRecoveryScaleFactor.
struct QuestBattleModel {
  RECORD((int, QuestBattleId, "quest_battle_id"), (int, WaveNum, "wave_num"),
         (int, EnemyId, "enemy_id"),  // 0 or less: no enemy, as in an episode that only tells a story
         (int, IsBoss, "is_boss"), (std::string, BattleBgAsset, "battle_bg_asset"),
         (std::string, BattleBgmAsset, "battle_bgm_asset"),
         (int, WaveRecoveryScaleFactor, "wave_recovery_scale_factor"), (int, AILevelId, "ai_level_id"))
};
inline constexpr Groups<QuestBattleModel, &QuestBattleModel::QuestBattleId> QuestBattleMap{"m_quest_battle"};

// A scene of the story, named by the label in its scenario. Not used: QuestAdvId, EpAdvTitle.
struct QuestAdvModel {
  RECORD((int, QuestAdvId, "quest_adv_id"), (int, QuestEpId, "quest_ep_id"), (std::string, EpAdvTitle, "ep_adv_title"),
         (QuestEnums::AdvType, AdvType, "adv_type"), (std::string, StoryTitlePath, "story_title_path"))
};
inline constexpr Table<QuestAdvModel, &QuestAdvModel::QuestEpId, &QuestAdvModel::AdvType> QuestAdvMap{"m_quest_adv"};

// One reward for clearing an episode.
struct QuestClearRewardGroupModel {
  RECORD((int, QuestClearRewardGroupId, "quest_clear_reward_group_id"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, Amount, "content_amount"),
         (int, QuestClearRewardLotteryScaleFactor, "quest_clear_reward_lottery_scale_factor"))
};
inline constexpr Groups<QuestClearRewardGroupModel, &QuestClearRewardGroupModel::QuestClearRewardGroupId>
    QuestClearRewardMap{"m_quest_clear_reward_group"};

// The three missions of an episode.
struct QuestMissionModel {
  RECORD((int, QuestMissionId, "quest_mission_id"), (int, MissionId1, "mission_id_1"),
         (int, MissionId2, "mission_id_2"), (int, MissionId3, "mission_id_3"),
         (int, QuestMissionRewardGroupId, "quest_mission_reward_group_id"))
};
inline constexpr Table<QuestMissionModel, &QuestMissionModel::QuestMissionId> QuestMissionMap{"m_quest_mission"};

// The goal of a mission. Not used: MissionTargetGroupId.
struct QuestMissionMainModel {
  RECORD((int, MissionMainId, "mission_main_id"), (int, MissionTargetGroupId, "mission_target_group_id"),
         (int, Value, "value"), (MissionEnums::Type, QuestMissionType, "quest_mission_type"), (int, Counter, "counter"))
};
inline constexpr Table<QuestMissionMainModel, &QuestMissionMainModel::MissionMainId> QuestMissionMainMap{
    "m_quest_mission_main"};

struct QuestMissionRewardGroupModel {
  RECORD((int, QuestMissionRewardGroupId, "quest_mission_reward_group_id"), (int, ItemId, "item_id"),
         (int, Count, "count"))
};
inline constexpr Groups<QuestMissionRewardGroupModel, &QuestMissionRewardGroupModel::QuestMissionRewardGroupId>
    QuestMissionRewardMap{"m_quest_mission_reward_group"};

// Not used: CharacterTargetGroupId.
struct QuestSecretMissionModel {
  RECORD((int, QuestSecretMissionId, "quest_secret_mission_id"),
         (int, CharacterTargetGroupId, "character_target_group_id"), (int, Value, "value"),
         (int, MissionId1, "mission_id_1"), (int, MissionId2, "mission_id_2"), (int, MissionId3, "mission_id_3"),
         (int, SecretCardId, "secret_card_id"))
};
inline constexpr Table<QuestSecretMissionModel, &QuestSecretMissionModel::QuestSecretMissionId> QuestSecretMissionMap{
    "m_quest_secret_mission"};
