// Constants that several features share.
#pragma once
#include <string_view>

// How long a text may be that a player writes.
struct LengthLimit {
  int Min, Max;
};
inline constexpr LengthLimit UserNameLength{1, 10}, UserMessageLength{0, 20};
inline constexpr LengthLimit GuildNameLength{1, 10}, GuildInternalMessageLength{0, 50}, GuildChatLength{1, 100};
inline constexpr LengthLimit DeckNameLength{1, 12};

// Cues of the music.
inline constexpr std::string_view BGM_LEAGUE_TOP = "BGM_9_2", BGM_LEAGUE_MATCHING = "BGM_4";
inline constexpr std::string_view BGM_PVP_BATTLE = "BGM_19", BGM_QUEST_EPISODE = "BGM_5";
inline constexpr std::string_view BGM_WIN = "BGM_20", BGM_LOSE = "BGM_7";
inline constexpr std::string_view BGM_BATTLESHIP_TOP = "BGM_22_2", BGM_BATTLESHIP_BATTLE = "BGM_21";
inline constexpr std::string_view BGM_DOWNLOAD = "BGM_23", BGM_GACHA = "BGM_14_2";
