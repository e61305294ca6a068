#include "game/battle/data/quest_missions.h"

#include <numeric>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/quest/quest_rules.h"

namespace {

using enum MissionEnums::Type;

// What is left of the whole team, in thousandths. Members that have not fought count in full.
int TotalHpPercentage(const Battle& battle) {
  float left = 0, all = 0;
  for (std::size_t i = 0; i < battle.Start->Teams[0].size(); ++i) {
    left += float(battle.Hp[0][i]);
    all += float(battle.Start->Teams[0][i].MaxHp);
  }
  return int(left / all * 1000);
}

bool IsMissionCleared(const QuestMissionMainModel& mission, const Battle& battle, bool usesFriend) {
  const Tally& tally = battle.Tally;
  const int counter = mission.Counter;
  switch (mission.QuestMissionType) {
    case DefeatedCount:
      return tally.Downs <= counter;
    case OverDriveCountGEqual:
      return tally.Overdrives >= counter;
    case OverDriveCountLEqual:
      return tally.Overdrives <= counter;
    case MaxComboCount:
      return tally.LongestCombo >= counter;
    case SkillCountGEqual:
      return tally.Skills >= counter;
    case SkillCountLEqual:
      return tally.Skills <= counter;
    case UseFriend:
      return usesFriend;
    case UnuseFriend:
      return !usesFriend;
    case HPGEqual:
      return TotalHpPercentage(battle) >= counter;
    case KillByOverdrive:
      return tally.FinishedByOverdrive;
  }
  Log::Warn("MissionType: {0} is not implement in ingame.", int(mission.QuestMissionType));
  return false;
}

std::string TextOf(const QuestMissionMainModel& mission) {
  const int counter = mission.Counter;
  switch (mission.QuestMissionType) {
    case DefeatedCount:
      return Format("倒れた人数{0}人以下", counter);
    case OverDriveCountGEqual:
      return Format("必殺技の使用回数{0}回以上", counter);
    case OverDriveCountLEqual:
      return Format("必殺技の使用回数{0}回以下", counter);
    case MaxComboCount:
      return Format("最大コンボ数{0}回以上", counter);
    case SkillCountGEqual:
      return Format("スキル使用回数{0}以上", counter);
    case SkillCountLEqual:
      return Format("スキル使用回数{0}以下", counter);
    case UseFriend:
      return "仲間を編成してクリア";
    case UnuseFriend:
      return "仲間を編成しないでクリア";
    case HPGEqual:
      return Format("HP{0}%以上でクリア", counter / 10);
    case KillByOverdrive:
      return "必殺技で決着をつける";
  }
  return "";
}

}  // namespace

std::vector<const QuestMissionMainModel*> MissionsOf(int episodeId) {
  const QuestMissionModel& row = QuestMissionMap.OrFirst(QuestEpisodeMap.OrFirst(episodeId).QuestMissionId);
  std::vector<const QuestMissionMainModel*> missions;
  for (const int id : {row.MissionId1, row.MissionId2, row.MissionId3})
    missions.push_back(&QuestMissionMainMap.OrFirst(id));
  return missions;
}

std::vector<std::string> MissionTexts(int episodeId) {
  if (IsStoryOnly(QuestEpisodeMap.OrFirst(episodeId)))
    return {"クエストクリア", "ストーリーを読む", "ストーリークリアボーナス"};
  std::vector<std::string> texts;
  for (const QuestMissionMainModel* mission : MissionsOf(episodeId)) texts.push_back(TextOf(*mission));
  return texts;
}

std::vector<int> ClearedMissionIds(int episodeId, const Battle* battle, bool usesFriend) {
  std::vector<int> ids;
  for (const QuestMissionMainModel* mission : MissionsOf(episodeId)) {
    if (!battle || IsMissionCleared(*mission, *battle, usesFriend)) ids.push_back(mission->MissionMainId);
  }
  return ids;
}

std::vector<int> ClearedSecretMissionIds(int episodeId, const Battle* battle, bool usesFriend) {
  const QuestSecretMissionModel* secret =
      QuestSecretMissionMap.Find(QuestEpisodeMap.OrFirst(episodeId).QuestSecretMissionId);
  const QuestMissionMainModel* mission = secret ? QuestMissionMainMap.Find(secret->MissionId1) : nullptr;
  if (!mission || (battle && !IsMissionCleared(*mission, *battle, usesFriend))) return {};
  return {mission->MissionMainId};
}
