#include "game/master/player_rows.h"

#include "game/master/table_reader.h"

extern constexpr MasterTable CustomizeItemTable = TableOf(CustomizeItemModels, 85);
extern constexpr MasterTable NaviVoiceTable = TableOf(NaviVoiceModels, 86);
extern constexpr MasterTable GuildMemberRoleTable = TableOf(GuildMemberRoleMap, 87);
extern constexpr MasterTable GuildAchievementRewardTable = TableOf(GuildAchievementRewardMap, 88);
extern constexpr MasterTable LibraryTable = TableOf(LibraryMasters, 57);
extern constexpr MasterTable SecretCardTable = TableOf(SecretCardMap, 58);
extern constexpr MasterTable AchievementTable = TableOf(AchievementMap, 59);
extern constexpr MasterTable NgWordTable = TableOf(NgWordMasters, 2);
extern constexpr MasterTable TrainingTable = TableOf(TrainingMasters, 40);
extern constexpr MasterTable UserRankTable = TableOf(UserRankMasters, 43);
