// The icon of an opponent: its strength, the player's wins, and whether it can be fought.
#pragma once
#include <functional>

#include "engine/ui/gauge.h"
#include "game/gui/icon_base.h"
#include "game/master/battle_rows.h"

struct EnemyIconContext {
  int QuestEpId = 0, EnemyAppearanceId = 0;
  std::string LevelControl = {};  // the condition that locks it; empty: none
  bool IsContinued = false, CanGuildRequest = false, IsCleared = false;
  int Difficulty = 0;
  std::optional<std::pair<int, int>> Progress = {};  // the player's wins and the number needed
  int Level = 0;
};

class EnemyIcon : public IconBase {
  OPTIONAL_PARTS(Node, cleared, noContinue, lockObj, frame)
  OPTIONAL_PARTS(Text, lockedText, gaugeText, playerName, level)
  OPTIONAL_PARTS(Gauge, gauge)
  OPTIONAL_PARTS(Image, difficultyIcon)

 public:
  // `onQuestAction` gets the episode's id and whether it is cleared.
  void SetEnemy(const EnemyIconContext& context, std::function<void(int, bool)> onQuestAction);
  // The same for another player who asks for help.
  void SetEnemy(std::string player, const EnemyIconContext& context, std::function<void(int, bool)> onQuestAction);
  void SetEnemy(const EnemyModel& enemy, int difficulty);

 private:
  void SetDifficulty(int difficulty);
};
