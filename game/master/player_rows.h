#pragma once

#include "game/enums/content_type.h"
#include "game/enums/library_enums.h"
#include "game/enums/misc_enums.h"
#include "game/master/table.h"

// Levels, training, the home screen, collections and guilds.

// A level of the player and its benefits. Not used: DialogTxt.
struct UserRankModel {
  RECORD((int, UserRank, "user_rank"), (int, TotalRankExp, "total_rank_exp"),  // total at which it begins
         (int, CreditAqcuireTime, "credit_aqcuire_time"),                      // seconds in which a credit recovers
         (int, AddCapableFriendsCount, "add_capable_friends_count"), (int, AddLinkSlot, "add_link_slot"),
         (std::string, DialogTxt, "dialog_txt"))
};
inline constexpr PlainTable<UserRankModel> UserRankMasters{"m_user_rank"};

// A word that is not allowed in names and greetings.
struct NgWordModel {
  RECORD((int, Id, "id"), (std::string, Word, "word"))
};
inline constexpr PlainTable<NgWordModel> NgWordMasters{"m_ng_word"};

// A place where cards gain experience. Negative costs: free.
struct TrainingModel {
  RECORD((int, TrainingAreaId, "training_area_id"), (std::string, TrainingAreaName, "training_area_name"),
         (int, TicketId, "ticket_id"), (int, TicketCount, "ticket_count"), (int, MoneyCount, "money_count"),
         (int, WaitingTime, "waiting_time"),                 // minutes
         (int, Exp, "exp"), (int, OpenQuest, "open_quest"),  // the story that must be cleared first; negative: none
         (int, SkipCostId, "skip_cost_id"), (int, SkipCostCount, "skip_cost_count"),
         (int, SkipGemCount, "skip_gem_count"), (std::string, ReleaseAt, "release_at"),
         (std::string, CloseAt, "close_at"), (std::string, IllustratorAsset, "Illustrator_asset"))
};
inline constexpr PlainTable<TrainingModel> TrainingMasters{"m_training"};

// A navigator, costume, background or tune for the home screen.
struct CustomizeItemModel {
  RECORD((int, CustomizeItemId, "customize_item_id"), (std::string, CustomizeName, "customize_name"),
         (MiscEnums::CustomizeType, CustomizeType, "customize_type"),
         (int, CostumeCharacter, "costume_character"),  // the character that it belongs to
         (std::string, AssetName, "asset"), (std::string, GetRouteText, "get_route_text"),
         (std::string, ReleaseAt, "release_at"))
};
inline constexpr PlainTable<CustomizeItemModel> CustomizeItemModels{"m_customize_item"};

// A line of the navigator, with the motion for it.
struct NaviVoiceModel {
  RECORD((int, CostumeCharacter, "costume_character"),
         (int, CustomizeCostume, "customize_costume"),  // -1: for every costume
         (MiscEnums::NaviCharaVoiceType, VoiceScene, "voice_scene"), (std::string, Voice, "voice_sound_event"),
         (std::string, VoiceText, "voice_text"), (std::string, Motion, "emotion_type"))
};
inline constexpr Groups<NaviVoiceModel, &NaviVoiceModel::CostumeCharacter> NaviVoiceModels{"m_navi_voice"};

// The bonus of a collection: Value for each CompCount entries.
struct LibraryModel {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"),
         (LibraryEnums::BonusType, LibraryBonusType, "library_bonus_type"), (int, CompCount, "comp_count"),
         (int, Value, "value"))
};
inline constexpr PlainTable<LibraryModel> LibraryMasters{"m_library"};

// A scene that can be collected.
struct SecretCardModel {
  RECORD((int, SecretCardId, "secret_card_id"), (std::string, Name, "secret_card_name"),
         (std::string, Description, "secret_card_description"), (int, SecretCardRarity, "secret_card_rarity"),
         (std::string, IllustratorAsset, "illustrator_asset"), (int, TargetGroupId, "target_group_id"),
         (int, HpPlus, "hp_plus"), (int, AtkPlus, "atk_plus"), (int, DefPlus, "def_plus"))
};
inline constexpr Table<SecretCardModel, &SecretCardModel::SecretCardId> SecretCardMap{"m_secret_card"};

// A title that players can show.
struct AchievementModel {
  RECORD((int, AchievementId, "achievement_id"), (std::string, AchievementName, "achievement_name"),
         (std::string, AchievementDescription, "achievement_description"), (int, OrderNum, "order_num"),
         (std::string, ReleaseAt, "release_at"), (std::string, DecorateAsset, "decorate_asset"))
};
inline constexpr Table<AchievementModel, &AchievementModel::AchievementId> AchievementMap{"m_achievement"};

// The permissions of a guild role; 1: allowed. Not used: Upper.
struct GuildMemberRoleModel {
  RECORD((int, GuildMemberRoleId, "guild_member_role_id"), (std::string, Name, "name"), (int, Upper, "upper"),
         (int, AuthoritySendDraftInvite, "authority_send_draft_invite"),
         (int, AuthorityCancelDraftInvite, "authority_cancel_draft_invite"),
         (int, AuthorityRejectDraftRequest, "authority_reject_draft_request"),
         (int, AuthorityApprovalDraftRequest, "authority_approval_draft_request"),
         (int, AuthorityKickMember, "authority_kick_member"))
};
inline constexpr Table<GuildMemberRoleModel, &GuildMemberRoleModel::GuildMemberRoleId> GuildMemberRoleMap{
    "m_guild_member_role"};

// A reward that a guild gets at this number of points.
struct GuildAchievementRewardModel {
  RECORD((int, GuildPoint, "guild_point"), (::ContentType, ContentType, "content_type"), (int, ContentId, "content_id"),
         (int, ContentAmount, "content_amount"))
};
inline constexpr Groups<GuildAchievementRewardModel, &GuildAchievementRewardModel::GuildPoint>
    GuildAchievementRewardMap{"m_guild_achievement_reward"};
