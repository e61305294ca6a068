// Simulated players, which fill the world around the real ones. Their number and content/residents.json decide
// everything about them. They have accounts, teams and scores as players do.
#pragma once
#include "engine/base/date.h"
#include "game/player/user_cache_model.h"
#include "server/account.h"

// A resident's daily routine.
struct Habit {
  RECORD((std::string, Name, "name"),
         (std::vector<int>, Hours, "hours"),  // online from and to; above 24: the next morning
         (int, Answer, "answer"),             // seconds before answering a request
         (int, Accepts, "accepts"),           // percent of requests
         (int, Helps, "helps"),               // percent of days on which the resident borrows a friend's fighter
         (std::vector<std::string>, Greetings, "greetings"))
};
struct ResidentGuild {
  RECORD((std::string, Name, "name"), (std::string, Message, "message"))
};
struct Village {
  RECORD((std::vector<Habit>, Habits, "habits"), (std::vector<ResidentGuild>, Guilds, "guilds"),
         (std::vector<std::string>, Names, "names"))
};
const Village& ResidentsFile();

inline bool IsResident(const Account& account) { return !account.Habit.empty(); }
const Habit& HabitOf(const Account& resident);
// The number that seeds all choices about a player or resident.
int NumberOf(const std::string& userId);
// A pseudo-random number from 0 to 99. It stays the same for a resident and day.
int Whim(const Account& resident, int salt);
inline constexpr int HighestLevel = 115;
int StrengthOf(const Account& resident);  // the level of the team, from 5 to HighestLevel

// Creates the residents in a new world, and updates them on each new day.
void WakeResidents(World& world);
// Scores rise during the week and start again with each season.
int LeagueScoreAt(const Account& resident, MiscEnums::LeagueType league, DateTime when);
// The last login of a player or resident.
std::string LastSeen(const Account& account);
// What other players see, with the favourite card.
UserCacheModel PublicRecordOf(const Account& account);
