// What leads a fight on the battle screen: a quest, a match, the lesson. InGameScene picks it by what it was given.
#pragma once
#include "engine/scene/parts.h"

class InGameScene;

class BattleMode : public Node {
 public:
  virtual Task<> Initialize() = 0;  // prepares the fight while the screen is still covered

 protected:
  InGameScene& Scene() const;
};
