#include "game/master/reward_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable CampaignTable = TableOf(CampaignMap, 73);
extern constexpr MasterTable ItemTable = TableOf(ItemMap, 60);
extern constexpr MasterTable LoginBonusTable = TableOf(LoginBonusMap, 44);
extern constexpr MasterTable LoginBonusIncentiveTable = TableOf(LoginBonusIncentiveMap, 45);
extern constexpr MasterTable MissionGroupTable = TableOf(MissionGroupMap, 52);
extern constexpr MasterTable MissionTable = TableOf(MissionMap, 53);
extern constexpr MasterTable LeagueMissionTable = TableOf(LeagueMissionMap, 54);
