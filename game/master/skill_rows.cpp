#include "game/master/skill_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable AbilityTable = TableOf(AbilityMap, 18);
extern constexpr MasterTable TagTable = TableOf(TagMap, 20);
extern constexpr MasterTable SkillBonusTable = TableOf(SkillBonusMap, 21);
extern constexpr MasterTable AttackTable = TableOf(AttackMap, 22);
extern constexpr MasterTable HitDamagePatternTable = TableOf(HitDamagePatternMap, 23);
extern constexpr MasterTable AddSkillTable = TableOf(AddSkillMap, 24);
