// The screen of a fight.
#pragma once
#include <memory>

#include "game/core/screen.h"

struct BattleStartModel;
struct PvpBattleStartModel;

// One of these. Without any, the first team fights the first episode.
struct BattleToFight {
  std::shared_ptr<const BattleStartModel> Quest = {};  // BattleManager::StartBattle returns it
  std::shared_ptr<const PvpBattleStartModel> Match = {};
  bool IsLesson = false;  // a new player's first fight
  int Attack = 0;         // the id of a skill or overdrive to try; below 0: used by the right side
};

namespace SceneNames {
inline constexpr Screen<BattleToFight> InGame{"InGame"};
}
