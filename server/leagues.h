// The leagues: who stands where, what a season brings when it ends, and what matches count for. Seasons turn by the
// server's clock. Whoever asks first afterwards settles them for all players; nobody has to be there.
#pragma once
#include "game/pvp/pvp_responses.h"
#include "server/endpoints.h"

// A match that has begun.
struct PlayedMatch {
  RECORD((std::string, RoomId, "roomId"), (MiscEnums::LeagueType, League, "league"),
         (int, BattleShipId, "battleShipId"), (std::string, Since, "since"), (std::vector<int>, Campaigns, "campaigns"))
};
// A record as a season has left it.
struct SeasonResult {
  RECORD((int, Season, "season"), (UserLeagueModel, Record, "record"), (bool, IsTold, "told"))  // to the player
};
struct LeagueBook {
  RECORD((int, Season, "season"),                          // all before this one are settled
         (std::vector<SeasonResult>, Results, "results"),  // the last one of each league
         (PlayedMatch, Match, "match"), (std::string, LastOpponent, "lastOpponent"),
         (std::vector<std::string>, Missed, "missed"),  // who won a match that was counted without its player
         (std::vector<int>, Ships, "ships"),            // the battleship events that are settled
         (std::vector<int>, ShipPlaces, "shipPlaces"))  // in them, until the player is told
};
inline constexpr Kind<LeagueBook> LeagueBooks{"league"};  // by the player's id
LeagueBook& LeagueBookOf(World& world, const std::string& player);

bool IsFighting(const LeagueBook& book);  // or the match was left long ago

// Ends what is over: for each player who took part, rewards come as presents and the score falls back.
void TurnSeasons(World& world);

// A place in a ranking.
struct Standing {
  std::shared_ptr<const Account> Who;
  int Score;
};
using Standings = std::vector<Standing>;
void Sort(Standings& standings);  // the best first; equal ones always in the same order
Standings StandingsOf(World& world, MiscEnums::LeagueType league);  // of the season that runs
Standings StandingsAt(World& world, MiscEnums::LeagueType league, int season);
int PlaceIn(const Standings& standings, const std::string& player);  // from 1; 0: none
std::string GuildNameOf(World& world, const Account& account);
// Fills the three rankings: all, the player's guild, and the player's friends.
void TellRankings(Visit& visit, const Standings& standings, PvpTopResponse& answer);

// Somebody whose team is as strong as the player's score in the league asks for, and not the same one twice in a row.
// No league: the battleship.
std::shared_ptr<const Account> FindRival(World& world, const Account& player, MiscEnums::LeagueType league);

// Takes a credit. False when there is none: then the caller stores nothing. As long as the match goes on, its season
// waits for it. A match that went on before is over now: as its room says, or it was left and is lost.
bool BeginMatch(Visit& visit, PlayedMatch match);
// Counts the match that goes on, with these winners by round, and gives what a win brings. No winners at all: it
// broke off by nobody's fault, and nobody gains or loses anything.
PvpGetBattleResultResponse EndMatch(Visit& visit, const std::vector<std::string>& winners);
