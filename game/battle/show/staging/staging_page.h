// For developers: repeats a staged move. `--open StagingPage:7040`; -7040 shows it from the other side.
#pragma once
#include "game/battle/show/staging/staging_view.h"
#include "game/gui/scene_view.h"

struct AttackToStage {
  int Attack = 7040;  // below 0: seen from the other side
};

namespace SceneNames {
inline constexpr Screen<AttackToStage> StagingPage{"StagingPage"};
}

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
