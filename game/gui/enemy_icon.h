// The icon of an opponent that a guild member asks to fight.
#pragma once
#include "game/gui/icon_base.h"

struct EnemyIconContext {
  int EnemyAppearanceId = 0, Difficulty = 0, Level = 0;
  bool CannotContinue = false;  // after a lost battle
};

class EnemyIcon : public IconBase {
  PARTS(Node, noContinue)
  PARTS(Text, playerName, level)
  PARTS(Image, difficultyIcon)

 public:
  void SetEnemy(const EnemyIconContext& context, const std::string& player = "");  // the player who asks
};
