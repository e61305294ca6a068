#include "game/master/card_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable CharacterTable = TableOf(CharacterMap, 13);
extern constexpr MasterTable SeriesTable = TableOf(SeriesMap, 14);
extern constexpr MasterTable CharacterSeriesTable = TableOf(CharacterSeriesMap, 15);
extern constexpr MasterTable CharacterSeriesAppearanceTable = TableOf(CharacterSeriesAppearanceMap, 16);
extern constexpr MasterTable CharacterCardTable = TableOf(CharacterCardMap, 17);
extern constexpr MasterTable CardLevelGroupTable = TableOf(CardLevelGroupMap, 25);
extern constexpr MasterTable LimitBreakTable = TableOf(LimitBreakMap, 26);
extern constexpr MasterTable CharacterSellTable = TableOf(CharacterSellMap, 36);
extern constexpr MasterTable ContentableCardTable = TableOf(ContentableCardMap, 37);
extern constexpr MasterTable InitCustomTable =
    TableOf(InitCustomMasters, 39);  // not used: new players get what is in newcomer.json
