#include "game/card/limit_break_rules.h"

#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"

const EnemyModel* EnemyOf(const LimitBreakModel& panel) {
  const QuestEpModel* episode = QuestEpisodeMap.Find(panel.QuestEpId);
  const auto waves = QuestBattleMap.Find(episode ? episode->QuestBattleId : 0);
  return waves.empty() ? nullptr : EnemyMap.Find(waves[0].EnemyId);
}

bool IsWon(const UserCharacterModel& card, int sheet, int panel) {
  return !card.IsTargetPanelPlayable(sheet) || card.IsTargetEnemyFinishedForLimitBreak(sheet, panel);
}

int WinsWith(const std::vector<int>& items) {
  int wins = 1;
  for (const int id : items) {
    const ItemModel* item = ItemMap.Find(id);
    if (item && item->BattleItemType >= QuestEnums::BattleItemType::LimitBreakClearCountAddedAtDifficulty1)
      wins += item->Value;
  }
  return wins;
}

int FinishedPanels(const UserCharacterModel& card, int sheet) {
  if (card.IsSheetCleared(sheet)) return PanelsOfSheet;
  int finished = 0;
  for (int panel = 1; panel <= PanelsOfSheet; ++panel) {
    finished += card.IsTargetEnemyFinishedForLimitBreak(sheet, panel);
  }
  return finished;
}
