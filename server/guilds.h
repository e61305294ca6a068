// The guilds of this world: who belongs to them, who asks and is asked, and what is said in them.
#pragma once
#include "game/guild/guild_responses.h"
#include "game/net/user_notices.h"
#include "server/endpoints.h"

// A member wants help with an opponent of a card's sheet.
struct Relief {
  RECORD((std::string, UserCd, "user"), (std::string, CharacterCd, "character"), (int, Sheet, "sheet"),
         (int, Panel, "panel"), (std::string, Date, "date"),
         (std::vector<std::string>, Helpers, "helpers"))  // each once
};

struct GuildWeek {
  RECORD((int, Score, "score"), (std::string, TopUserCd, "topUser"), (int, TopUserScore, "topUserScore"),
         (std::string, EndDate, "endDate"), (bool, IsPaid, "paid"))  // its prizes are in the members' boxes
};

struct Guild {
  RECORD((GuildModel, Facts, "facts"), (GuildMembers, Members, "members"), (GuildDraftInvites, Invites, "invites"),
         (GuildDraftRequests, Requests, "requests"), (int, LastMessage, "lastMessage"),
         (int, Day, "day"),               // until which residents have asked to be let in
         (GuildChats, Coming, "coming"),  // what will be said, with its time
         (std::string, TalkedUntil, "talkedUntil"),
         (std::vector<std::string>, Told, "told"),  // what talks began with, lately
         (int, Rank, "rank"),                       // as it was last told
         (std::vector<Relief>, Reliefs, "reliefs"), (std::string, LastCall, "lastCall"),  // of a resident
         (int, ScoredUntil, "scoredUntil"),                                               // the day
         (GuildWeek, LastWeek, "lastWeek"))
  GuildMemberModel* Find(const std::string& userCd);
};
inline constexpr Kind<Guild> Guilds{"guild"};               // by KeyOf
inline constexpr Kind<GuildChatModel> Messages{"message"};  // by KeyOf the guild and the sequence
std::string KeyOf(int guildId);                             // 0000012
std::string KeyOf(int guildId, int sequence);               // 0000012/0000345

inline constexpr std::string_view GuildCallDateFormat = "yyyy/MM/dd HH:mm:ss";

// What a player's next visit has to know of the last guild.
struct GuildPast {
  RECORD((std::string, PenaltyEnd, "penaltyEnd"), (std::optional<GuildTopNoticeModel>, Notice, "notice"))
};
inline constexpr Kind<GuildPast> GuildPasts{"guild past"};  // by the player's id

inline int GuildIdOf(const Account& player) { return player.Info.GuildId.value_or(0); }  // 0: none
// To change; null when the player belongs to none.
std::shared_ptr<Guild> GuildOf(World& world, const Account& player);
// As it is sent, with its place among the others.
GuildModel FactsOf(World& world, const Guild& guild);

void Say(World& world, Guild& guild, GuildChatModel message);
void Say(World& world, Guild& guild, GUILD_CHAT_TYPE type, const std::string& userCd, std::string value = {});  // now
// The newest before a sequence, in order.
GuildChats SaidBefore(World& world, int guildId, int sequence, int most);
GuildChats SaidAfter(World& world, const Guild& guild, int sequence, int most);

// Without a look at anybody's rights: in, out, and gone.
void Enter(World& world, Guild& guild, Account& player);
void Exit(World& world, Guild& guild, const std::string& userCd);
void Dissolve(World& world, Guild& guild);
// A status that says why the player can join no guild now, or 0.
int WhyNotJoin(World& world, const Account& player);
inline bool IsFull(const Guild& guild) { return int(guild.Members.size()) >= GuildMemberLimit; }

// Residents move into their guilds, answer invitations and requests, and ask to be let in.
void StirGuilds(World& world);
