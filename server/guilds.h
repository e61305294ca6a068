// Guilds: members, requests, invitations and chat.
#pragma once
#include "game/guild/guild_responses.h"
#include "game/net/user_notices.h"
#include "server/endpoints.h"

// A call for help with an opponent of a limit break.
struct Relief {
  RECORD((std::string, UserCd, "user"), (std::string, CharacterCd, "character"), (int, Sheet, "sheet"),
         (int, Panel, "panel"), (std::string, Date, "date"),
         (std::vector<std::string>, Helpers, "helpers"))  // each once
};

struct GuildWeek {
  RECORD((int, Score, "score"), (std::string, TopUserCd, "topUser"), (int, TopUserScore, "topUserScore"),
         (std::string, EndDate, "endDate"), (bool, IsPaid, "paid"))  // the prizes were sent
};

struct Guild {
  RECORD((GuildModel, Facts, "facts"), (GuildMembers, Members, "members"), (GuildDraftInvites, Invites, "invites"),
         (GuildDraftRequests, Requests, "requests"), (int, LastMessage, "lastMessage"),
         (int, Day, "day"),               // the last day on which residents have asked to join
         (GuildChats, Coming, "coming"),  // planned messages
         (std::string, TalkedUntil, "talkedUntil"),
         (std::vector<std::string>, Told, "told"),  // the first lines of recent conversations, to avoid repeating them
         (int, Rank, "rank"),                       // at the last report
         (std::vector<Relief>, Reliefs, "reliefs"), (std::string, LastCall, "lastCall"),  // for help, by a resident
         (int, ScoredUntil, "scoredUntil"),                                               // the last day with points
         (GuildWeek, LastWeek, "lastWeek"))
  GuildMemberModel* Find(const std::string& userCd);
};
inline constexpr Kind<Guild> Guilds{"guild"};               // by KeyOf
inline constexpr Kind<GuildChatModel> Messages{"message"};  // by KeyOf the guild and the sequence
std::string KeyOf(int guildId);                             // 0000012
std::string KeyOf(int guildId, int sequence);               // 0000012/0000345

inline constexpr std::string_view GuildCallDateFormat = "yyyy/MM/dd HH:mm:ss";

// What the player learns about the last guild on the next call.
struct GuildPast {
  RECORD((std::string, PenaltyEnd, "penaltyEnd"), (std::optional<GuildTopNoticeModel>, Notice, "notice"))
};
inline constexpr Kind<GuildPast> GuildPasts{"guild past"};  // by the player's id

inline int GuildIdOf(const Account& player) { return player.Info.GuildId.value_or(0); }  // 0: none
// For changes. Null when the player has no guild.
std::shared_ptr<Guild> GuildOf(World& world, const Account& player);
// The record that is sent, with the current rank.
GuildModel FactsOf(World& world, const Guild& guild);

void Say(World& world, Guild& guild, GuildChatModel message);
void Say(World& world, Guild& guild, GUILD_CHAT_TYPE type, const std::string& userCd, std::string value = {});  // now
// The last `most` messages before `sequence`, in order.
GuildChats SaidBefore(World& world, int guildId, int sequence, int most);
GuildChats SaidAfter(World& world, const Guild& guild, int sequence, int most);

// These do not check the player's role.
void Enter(World& world, Guild& guild, Account& player);
void Exit(World& world, Guild& guild, const std::string& userCd);
void Dissolve(World& world, Guild& guild);
// 0, or the reason why the player cannot join a guild now.
int WhyNotJoin(World& world, const Account& player);
inline bool IsFull(const Guild& guild) { return int(guild.Members.size()) >= GuildMemberLimit; }

// Lets residents act: they join, answer invitations and requests, and ask to join.
void StirGuilds(World& world);
