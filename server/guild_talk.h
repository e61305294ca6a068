// What residents say in the guilds of players: among each other now and then, to those who come, and when a player says
// something. The lines stand in content/guild_talk.json.
#pragma once
#include "engine/base/date.h"
#include "server/guilds.h"

struct Exchange {
  RECORD((int, From, "from"),
         (int, Until, "until"),  // hours of the day; above 24 it is the next morning, 0 at any time
         (std::vector<std::string>, Lines, "lines"))  // by one and another in turn
};
struct TalkAnswer {
  RECORD((std::vector<std::string>, Words, "words"), (std::vector<std::string>, Lines, "lines"))
};
struct GuildTalk {
  RECORD((std::vector<Exchange>, Exchanges, "exchanges"),
         (std::vector<TalkAnswer>, Answers, "answers"),  // the first one of whose words the player used one
         (std::vector<std::string>, Greetings, "greetings"), (std::vector<std::string>, Arrivals, "arrivals"),
         (std::vector<std::string>, Nights, "nights"),  // the watch's: {0} the guild's rank, {1} its members
         (std::vector<std::string>, Rises, "rises"),
         (std::vector<std::string>, Helps, "helps"),    // a resident has won for somebody
         (std::vector<std::string>, Thanks, "thanks"))  // and was helped
};
const GuildTalk& GuildTalkFile();

using Residents = std::vector<std::shared_ptr<const Account>>;
Residents ResidentsIn(World& world, const Guild& guild);
Residents AwakeAt(Residents all, DateTime time);

// All that was to be said by now has been said, at its time.
void Talk(World& world, Guild& guild);
void Greet(World& world, Guild& guild, const Account& newcomer);
void AnswerTo(World& world, Guild& guild, const Account& player, const std::string& message);
void TellOfHelp(World& world, Guild& guild, const Account& caller, const Account& helper);
