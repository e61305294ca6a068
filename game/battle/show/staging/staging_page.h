// Plays one staged move over and over, for those who write them: --open StagingPage:7040, and seen from
// the other side with -7040
#pragma once
#include "game/battle/show/staging/staging_view.h"
#include "game/core/handover.h"
#include "game/gui/scene_view.h"

inline constexpr Key<int> StagedAttack{"STAGED_ATTACK"};

class StagingPage : public BaseSceneView {
  PARTS(StagingView, staging)

 public:
  bool ShowsHeader() const override { return false; }

 protected:
  void FirstShown() override;
  void Frame(float seconds) override;

 private:
  void Start();
  const StagedMove* _move = nullptr;
  bool _fromRight = false;
  float _step = 0;
  std::size_t _struck = 0;
};
