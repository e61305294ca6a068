#include "game/master/battle_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable BattleConfigTable = TableOf(BattleConfigMap, 1);
extern constexpr MasterTable DescriptionTable = TableOf(DescriptionMap, 35);
extern constexpr MasterTable AILevelTable = TableOf(AILevelMap, 38);
extern constexpr MasterTable EnemyTable = TableOf(EnemyMap, 51);
