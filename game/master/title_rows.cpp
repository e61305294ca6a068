#include "game/master/title_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable ConstTable = TableOf(ConstMap, 55);
extern constexpr MasterTable ConstStringTable = TableOf(ConstStringMap, 56);
extern constexpr MasterTable TitleTable = TableOf(TitleMap, 7);
extern constexpr MasterTable UrlSettingsTable = TableOf(UrlSettingsMap, 8);
extern constexpr MasterTable IntroductionTable = TableOf(IntroductionMasters, 9);
extern constexpr MasterTable TipsTable = TableOf(TipsMasters, 10);
extern constexpr MasterTable PopupAppealTable = TableOf(PopupAppealMasters, 11);
extern constexpr MasterTable LightTutorialTable = TableOf(LightTutorialMasters, 5);
extern constexpr MasterTable TutorialTable = TableOf(TutorialMap, 6);
