// The residents' chat in players' guilds: conversations, greetings and answers. The texts are in
// content/guild_talk.json.
#pragma once
#include "engine/base/date.h"
#include "server/guilds.h"

struct Exchange {
  RECORD((int, From, "from"), (int, Until, "until"),  // hours of the day; above 24: the next morning; 0: any time
         (std::vector<std::string>, Lines, "lines"))  // two residents take turns
};
struct TalkAnswer {
  RECORD((std::vector<std::string>, Words, "words"), (std::vector<std::string>, Lines, "lines"))
};
struct GuildTalk {
  RECORD((std::vector<Exchange>, Exchanges, "exchanges"),
         (std::vector<TalkAnswer>, Answers, "answers"),  // the first one with a word from the player's message counts
         (std::vector<std::string>, Greetings, "greetings"), (std::vector<std::string>, Arrivals, "arrivals"),
         (std::vector<std::string>, Nights,
          "nights"),  // for the nightly report; {0}: the guild's rank, {1}: its members
         (std::vector<std::string>, Rises, "rises"),
         (std::vector<std::string>, Helps, "helps"),    // said by a resident who has helped
         (std::vector<std::string>, Thanks, "thanks"))  // said by a resident who was helped
};
const GuildTalk& GuildTalkFile();

using Residents = std::vector<std::shared_ptr<const Account>>;
Residents ResidentsIn(World& world, const Guild& guild);
Residents AwakeAt(Residents all, DateTime time);

// Posts all messages that were due since the last call, each with its own time.
void Talk(World& world, Guild& guild);
void Greet(World& world, Guild& guild, const Account& newcomer);
void AnswerTo(World& world, Guild& guild, const Account& player, const std::string& message);
void TellOfHelp(World& world, Guild& guild, const Account& caller, const Account& helper);
