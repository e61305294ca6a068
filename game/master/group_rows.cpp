#include "game/master/group_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable TagGroupTable = TableOf(TagGroupMap, 19);
extern constexpr MasterTable TargetGroupTable = TableOf(TargetGroupMap, 27);
extern constexpr MasterTable CardGroupTable = TableOf(CardGroupMap, 28);
extern constexpr MasterTable CharacterGroupTable = TableOf(CharacterGroupMap, 29);
extern constexpr MasterTable SeriesGroupTable = TableOf(SeriesGroupMap, 30);
extern constexpr MasterTable RarityGroupTable = TableOf(RarityGroupMap, 31);
extern constexpr MasterTable AttributeGroupTable = TableOf(AttributeGroupMap, 32);
extern constexpr MasterTable AttitudeGroupTable = TableOf(AttitudeGroupMap, 33);
extern constexpr MasterTable ParameterGroupTable = TableOf(ParameterGroupMap, 34);
