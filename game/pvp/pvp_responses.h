// The server's answers about the leagues and the battleship.
#pragma once
#include "game/card/user_character_model.h"
#include "game/player/contents.h"
#include "game/player/pvp_records.h"
#include "game/player/user_response.h"
#include "game/rewards/campaigns.h"

// A line of a ranking.
struct PvpRankingUser {
  RECORD((int, Rank, "rank"), (std::string, UserCd, "userCd"), (int, Score, "score"),
         (std::string, DisplayId, "displayId"), (std::string, UserName, "userName"), (int, Level, "level"),
         (std::string, FavoriteCharacterCd, "favoriteCharacterCd"),  // one of the next ones
         (std::vector<std::shared_ptr<UserCharacterModel>>, Characters, "characters"),
         (std::vector<UserLeagueModel>, League, "league"), (int, AchievementId, "achievementId"),
         (std::string, GuildName, "guildName"))
};

struct PvpTopResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (int, UserOverallRank, "userOverallRank"),
            (int, PreviousScore, "previousScore"),  // below 0: there is no result of a season to tell
            (std::vector<PvpRankingUser>, TopRanking, "topRanking"),
            (std::vector<PvpRankingUser>, RankingInGuild, "rankingInGuild"),
            (std::vector<PvpRankingUser>, FriendRanking, "friendRanking"))
};

struct PvpPreviousSeasonResponse : PvpTopResponse {
  RECORD_OF(PvpTopResponse, (std::optional<UserLeagueModel>, UserLeague, "userLeague"))  // as it was then
};

// Places from 0; below 0: none.
struct PvpGetCurrentRankingsResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (int, RankingLeagueA, "rankingLeagueA"), (int, RankingLeagueS, "rankingLeagueS"))
};

struct PvpGetBattleResultResponse : UserResponse {
  RECORD_OF(UserResponse, (std::vector<std::string>, BattleResults, "battleResults"),  // the winner of each round
            (Contents, Rewards, "rewards"), (std::optional<UserLeagueModel>, League, "league"),
            (int, AddGuildPoint, "addGuildPoint"), (std::optional<UserBattleShip>, BattleShip, "battleShip"))
  // Not sent:
  std::optional<UserLeagueModel> PrevLeague;
  std::optional<UserBattleShip> PrevBattleShip;
  std::vector<std::shared_ptr<UserCharacterModel>> Fighters;  // the player's
  ::Campaigns Campaigns;                                      // that ran when the match began
  bool IsWin = false;
};

struct BattleShipRankResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::optional<int>, Rank, "rank"))
};
struct BattleShipSyncResponse : BaseDataModel {
  RECORD_OF(BaseDataModel, (std::vector<BattleShipRankResponse>, EndNotices, "endNotices"))  // places from 0
};
