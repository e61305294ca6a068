// Counts for the badges. Any answer can contain them.
#pragma once
#include "engine/base/record.h"
#include "game/enums/library_enums.h"

// The missions of a group whose reward can be received.
struct MissionNoticeModel {
  RECORD((int, MissionGroupId, "mission_group_id"), (std::vector<int>, MissionIds, "missionIds"))
};

// New entries of a part of the collection.
struct LibraryNoticeModel {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"), (std::vector<int>, GenericIds, "genericIds"))
};

// A part of the collection with a higher bonus.
struct LibraryBonusNoticeModel {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"), (int, BonusCount, "bonusCount"))
};

// The player has joined a guild, was expelled from the guild `Value`, or the guild was dissolved.
struct GuildTopNoticeModel {
  enum class NoticeType : int { JoinGuild = 0, KickGuild = 1, DissolveGuild = 912 };

  RECORD((NoticeType, Type, "type"), (int, GuildId, "guildId"), (std::string, Value, "value"))
};

// The badges of the home screen. An absent member leaves a badge unchanged, an empty list clears it.
struct UserNoticesModel {
  RECORD((std::optional<int>, PresentCount, "present"),
         (std::optional<std::vector<MissionNoticeModel>>, MissionNotices, "mission"),
         (std::optional<std::vector<std::string>>, FriendCds, "friend"),
         (std::optional<std::vector<LibraryNoticeModel>>, LibraryNotices, "libraryNew"),
         (std::optional<std::vector<LibraryBonusNoticeModel>>, LibraryBonusNotices, "libraryBonus"),
         (std::optional<GuildTopNoticeModel>, GuildTopNotice, "guildTop"),
         (std::optional<std::vector<int>>, CustomizeIds, "customize"),
         (std::optional<std::vector<int>>, NewsIds, "information"),
         (std::optional<std::vector<int>>, GachaIds, "gacha"), (std::optional<std::vector<int>>, ShopIds, "shop"))
};
