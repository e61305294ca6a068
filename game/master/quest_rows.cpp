#include "game/master/quest_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable QuestScheduleTable = TableOf(QuestScheduleMap, 61);
extern constexpr MasterTable QuestSeriesTable = TableOf(QuestSeriesMap, 62);
extern constexpr MasterTable QuestStoryTable = TableOf(QuestStoryMap, 63);
extern constexpr MasterTable QuestEpisodeTable = TableOf(QuestEpisodeMap, 64);
extern constexpr MasterTable QuestBattleTable = TableOf(QuestBattleMap, 65);
extern constexpr MasterTable QuestDetailTable = TableOf(QuestDetailMap, 66);
extern constexpr MasterTable QuestClearRewardTable = TableOf(QuestClearRewardMap, 67);
extern constexpr MasterTable QuestMissionTable = TableOf(QuestMissionMap, 68);
extern constexpr MasterTable QuestMissionMainTable = TableOf(QuestMissionMainMap, 69);
extern constexpr MasterTable QuestMissionRewardTable = TableOf(QuestMissionRewardMap, 70);
extern constexpr MasterTable QuestSecretMissionTable = TableOf(QuestSecretMissionMap, 71);
extern constexpr MasterTable QuestAdvTable = TableOf(QuestAdvMap, 72);
