#include "game/master/pvp_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable BattleShipTable = TableOf(BattleShipMasters, 46);
extern constexpr MasterTable BattleShipMatchingTable = TableOf(BattleShipMatchingMap, 47);
extern constexpr MasterTable BattleShipRankingRewardTable = TableOf(BattleShipRankingRewardMap, 48);
extern constexpr MasterTable BattleShipWinRewardTable = TableOf(BattleShipWinRewardMap, 49);
extern constexpr MasterTable BattleShipAchievementRewardTable = TableOf(BattleShipAchievementRewardMap, 50);
extern constexpr MasterTable LeagueRankTable = TableOf(LeagueRankMap, 78);
extern constexpr MasterTable LeagueRankingRewardTable = TableOf(LeagueRankingRewardMap, 79);
extern constexpr MasterTable LeagueSeasonRewardTable = TableOf(LeagueSeasonRewardMap, 80);
extern constexpr MasterTable LeagueWinRewardTable = TableOf(LeagueWinRewardMap, 81);
extern constexpr MasterTable LeagueEventTable = TableOf(LeagueEventMap, 82);
extern constexpr MasterTable LeagueNpcTable = TableOf(LeagueNpcMap, 83);
extern constexpr MasterTable ExhibitionTable = TableOf(ExhibitionMasters, 84);
