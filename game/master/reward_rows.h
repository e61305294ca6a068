#pragma once

#include "game/enums/campaign_enums.h"
#include "game/enums/content_type.h"
#include "game/enums/misc_enums.h"
#include "game/enums/mission_enums.h"
#include "game/enums/quest_enums.h"
#include "game/enums/transition_enums.h"
#include "game/master/table.h"

// Items, and everything that gives them: missions, login bonuses, campaigns.

// Items that have a function in the rules.
namespace ItemConst {
inline constexpr int MarkaId = 2001, CreditRecovery = 3001, PlaySubscription = 3002, ExchangePoint = 4004,
                     FriendMedal = 4005, FreeGemId = 8001, PaidGemId = 9001;
}

struct ItemModel {
  RECORD((int, ItemId, "item_id"), (std::string, ItemName, "item_name"), (std::string, ItemText, "item_text"),
         (int, OrderNum, "order_num"),
         (QuestEnums::BattleItemType, BattleItemType, "battle_item_type"),  // below 1: cannot be used in quests
         (int, Value, "value"), (std::string, ThumbnailAsset, "thumbnail_asset"),
         (std::string, ReleaseAt, "release_at"), (std::string, CloseAt, "close_at"))
};
inline constexpr Table<ItemModel, &ItemModel::ItemId> ItemMap{"m_item"};

// A tab in the list of missions.
struct MissionGroupModel {
  RECORD((int, MissionGroupId, "mission_group_id"), (MissionEnums::Category, MissionCategory, "mission_category"),
         (std::string, MissionName, "mission_name"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"))
};
inline constexpr Table<MissionGroupModel, &MissionGroupModel::MissionGroupId> MissionGroupMap{"m_mission_group"};

// Not used: WeekDisplay, TriggerPlayerLevel, MissionIndex, MissionCondition2.
struct MissionModel {
  RECORD((int, MissionId, "mission_id"), (int, MissionGroupId, "mission_group_id"),
         (std::string, MissionDescription, "mission_description"), (int, WeekDisplay, "week_display"),
         (int, TriggerPlayerLevel, "trigger_player_level"), (int, TriggerQuestStoryId, "trigger_quest_story_id"),
         (int, MissionIndex, "mission_index"), (int, MissionType, "mission_type"),
         (int, MissionCondition, "mission_condition"),  // the story, rarity or rank that the description names
         (int, MissionCondition2, "mission_condition_2"), (int, MissionCount, "mission_count"),  // -1: can be done once
         (int, MissionTimeLimit, "mission_time_limit"),  // hours from the start of the group; 0 or less: no limit
         (TransitionEnums::TransitionTo, Transition, "transition"), (int, TransitionId, "transition_id"),
         (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"), (int, IsDecorated, "is_decorated"))
};
inline constexpr Table<MissionModel, &MissionModel::MissionId> MissionMap{"m_mission"};

struct LeagueMissionModel : MissionModel {
  RECORD_OF(MissionModel, (MissionEnums::Category, MissionCategory, "mission_category"),
            (std::string, ReleaseAt, "release_at"), (std::string, CloseAt, "close_at"))
};
inline constexpr Table<LeagueMissionModel, &LeagueMissionModel::MissionId> LeagueMissionMap{"m_league_mission"};

// A sheet with a reward for each day on which the player logs in. Not used: TriggerShopId, VoiceAsset, SpotText.
struct LoginBonusModel {
  enum class BonusTypes : int { Normal = 1, Event = 2, Comeback = 3, Beginner = 4, Premium = 5 };

  RECORD((int, LoginBonusId, "login_bonus_id"), (std::string, LoginBonusName, "login_bonus_name"),
         (BonusTypes, LoginBonusType, "login_bonus_type"), (int, IsRepeat, "is_repeat"),
         (int, TriggerShopId, "trigger_shop_id"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (std::string, BgAsset, "bg_asset"),
         (std::string, CharacterAsset, "character_asset"), (std::string, VoiceAsset, "voice_asset"),
         (std::string, Motion, "emotion_type"),  // of the character that hands over the reward
         (std::string, SpotText, "spot_text"), (std::string, CharacterName, "character_name"),
         (std::string, CharacterText, "character_text"))
};
inline constexpr Table<LoginBonusModel, &LoginBonusModel::LoginBonusId> LoginBonusMap{"m_login_bonus"};

// A reward on the sheet. Without a picture of its own it shows its content. Not used: ThumbnailFileAddress.
struct LoginBonusIncentiveModel {
  RECORD((int, LoginBonusId, "login_bonus_id"), (int, Day, "day"),  // counted from 1
         (int, IsDecorated, "is_decorated"), (::ContentType, ContentType, "content_type"),
         (int, ContentId, "content_id"), (int, ContentAmount, "content_amount"),
         (std::string, ThumbnailFileAddress, "thumbnail_file_name"))
};
inline constexpr Groups<LoginBonusIncentiveModel, &LoginBonusIncentiveModel::LoginBonusId,
                        &LoginBonusIncentiveModel::Day>
    LoginBonusIncentiveMap{"m_login_bonus_incentive"};

// A period in which something gives more. Not used: CampaignIcon.
struct CampaignModel {
  RECORD((int, CampaignId, "campaign_id"), (std::string, Title, "campaign_title"),
         (std::string, Description, "campaign_detail"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (CampaignEnums::Type, CampaignType, "campaign_type"),
         (QuestEnums::Category, TargetQuestCategory, "target_quest_category"),
         (int, TargetQuestSeriesId, "target_quest_series_id"), (MiscEnums::LeagueType, LeagueType, "league_type"),
         (int, TargetItem, "target_item"), (int, CampaignValue, "campaign_value"),  // thousandths: 1500 is 50 % more
         (int, TargetGroupId, "m_target_group_id"),                                 // negative: all cards
         (TransitionEnums::TransitionTo, Transition, "transition"), (int, TransitionId, "transition_id"),
         (std::string, CampaignIcon, "campaign_icon"))
};
inline constexpr Table<CampaignModel, &CampaignModel::CampaignId> CampaignMap{"m_campaign"};
