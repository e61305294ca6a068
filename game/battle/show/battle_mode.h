// Who leads a battle: a quest, a league, the tutorial. Whoever goes to the battle screen hands the mode over:
//
//   InGameMode.Set(&BattleMode::Make<InGameQuestController>);
//   Go(SceneNames::InGame);
#pragma once
#include "engine/scene/parts.h"
#include "game/core/handover.h"

class InGameScene;

class BattleMode : public Node {
 public:
  template <class Mode>
  static BattleMode& Make(Node& scene) {
    return scene.Add<Mode>();
  }
  virtual Task<> Initialize() = 0;  // gets ready what is to be fought; its screen is still covered

 protected:
  InGameScene& Scene() const;
};
inline constexpr Key<BattleMode& (*)(Node& scene)> InGameMode{"INGAME_MODE"};
