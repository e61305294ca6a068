// The people who live in this server's world, so that nobody plays alone. Who they are follows by rule from their
// number and content/residents.json. To players they are players like others: they have accounts, teams and scores.
#pragma once
#include "engine/base/date.h"
#include "game/player/user_cache_model.h"
#include "server/account.h"

// How somebody spends the day.
struct Habit {
  RECORD((std::string, Name, "name"),
         (std::vector<int>, Hours, "hours"),  // from and to; above 24 it is the next morning
         (int, Answer, "answer"),             // seconds until a request is answered
         (int, Accepts, "accepts"),           // of a hundred requests
         (int, Helps, "helps"),               // of a hundred days: takes a friend's fighter along
         (std::vector<std::string>, Greetings, "greetings"))
};
struct ResidentGuild {
  RECORD((std::string, Name, "name"), (std::string, Message, "message"))
};
struct Village {
  RECORD((std::vector<Habit>, Habits, "habits"), (std::vector<ResidentGuild>, Guilds, "guilds"),
         (std::vector<std::string>, Names, "names"))
};
// As it stands in the file.
const Village& ResidentsFile();

inline bool IsResident(const Account& account) { return !account.Habit.empty(); }
const Habit& HabitOf(const Account& resident);
// What happens to somebody by chance follows from it, and so does who a resident is.
int NumberOf(const std::string& userId);
// The same for the same resident and day, from 0 to 99.
int Whim(const Account& resident, int salt);
int StrengthOf(const Account& resident);  // the level of its team

// Lets them move into a new world, and lets them live on when a new day has come.
void WakeResidents(World& world);
// Scores rise over a week and begin anew with each season.
int LeagueScoreAt(const Account& resident, MiscEnums::LeagueType league, DateTime when);
// When the player or resident was here last.
std::string LastSeen(const Account& account);
// What others see of a player or resident, with the favourite card.
UserCacheModel PublicRecordOf(const Account& account);
