// What is new for the player; any answer may tell.
#pragma once
#include "engine/base/record.h"
#include "game/master/library_enums.h"

// The missions of a group whose reward can be received.
struct MissionNoticeModel {
  RECORD((int, MissionGroupId, "mission_group_id"), (std::vector<int>, MissionIds, "missionIds"))
};

// What is new in a part of the collection.
struct LibraryNoticeModel {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"), (std::vector<int>, GenericIds, "genericIds"))
};

// A part of the collection whose bonus rose.
struct LibraryBonusNoticeModel {
  RECORD((LibraryEnums::Type, LibraryType, "library_type"), (int, BonusCount, "bonusCount"))
};

// The player has joined a guild, was expelled from the one that Value names, or it is gone.
struct GuildTopNoticeModel {
  enum class NoticeType : int { JoinGuild = 0, KickGuild = 1, DissolveGuild = 912 };

  RECORD((NoticeType, Type, "type"), (int, GuildId, "guildId"), (std::string, Value, "value"))
};

// What the badges of the home screen count. An absent list leaves its badge as it is, an empty one clears it.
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
