// The leagues: rankings, seasons and matches. The first call after the end of a season ends it for all players.
#pragma once
#include "game/pvp/pvp_responses.h"
#include "server/endpoints.h"

// A match that is running.
struct PlayedMatch {
  RECORD((std::string, RoomId, "roomId"), (MiscEnums::LeagueType, League, "league"),
         (int, BattleShipId, "battleShipId"), (std::string, Since, "since"), (std::vector<int>, Campaigns, "campaigns"))
};
// The player's record at the end of a season.
struct SeasonResult {
  RECORD((int, Season, "season"), (UserLeagueModel, Record, "record"),
         (bool, IsTold, "told"))  // the player has seen it
};
struct LeagueBook {
  RECORD((int, Season, "season"),                          // earlier seasons have ended for this player
         (std::vector<SeasonResult>, Results, "results"),  // only the last one of each league
         (PlayedMatch, Match, "match"), (std::string, LastOpponent, "lastOpponent"),
         (std::vector<std::string>, Missed,
          "missed"),                          // the winners of a match that was counted while the player was away
         (std::vector<int>, Ships, "ships"),  // event ids whose prizes were sent
         (std::vector<int>, ShipPlaces, "shipPlaces"))  // the places there, until the player has seen them
};
inline constexpr Kind<LeagueBook> LeagueBooks{"league"};  // by the player's id
LeagueBook& LeagueBookOf(World& world, const std::string& player);

bool IsFighting(const LeagueBook& book);  // false when the match began so long ago that the player must have left it

// Ends past seasons for each player who took part: sends the rewards and lowers the scores.
void TurnSeasons(World& world);

struct Standing {
  std::shared_ptr<const Account> Who;
  int Score;
};
using Standings = std::vector<Standing>;
void Sort(Standings& standings);                                    // the best first; ties always in the same order
Standings StandingsOf(World& world, MiscEnums::LeagueType league);  // of the current season
Standings StandingsAt(World& world, MiscEnums::LeagueType league, int season);
int PlaceIn(const Standings& standings, const std::string& player);  // from 1; 0: none
std::string GuildNameOf(World& world, const Account& account);
// Fills the three rankings: all players, the guild, and the friends.
void TellRankings(CallContext& context, const Standings& standings, PvpTopResponse& answer);

// A resident whose team fits the player's score, but not the last opponent. LeagueType::None: for the battleship.
std::shared_ptr<const Account> FindRival(World& world, const Account& player, MiscEnums::LeagueType league);

// Takes a credit and starts a match. False without a credit; the caller must then not store anything. An unfinished
// match ends first: with its room's result, or as lost.
bool BeginMatch(CallContext& context, PlayedMatch match);
// Counts the running match with the winner of each round, and gives the rewards. Without winners it was interrupted,
// and nothing counts.
PvpGetBattleResultResponse EndMatch(CallContext& context, const std::vector<std::string>& winners);
