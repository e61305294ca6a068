#include "game/core/upward.h"

#include "game/flow/scene_manager.h"

void Go(SceneNames scene) {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.Load(scene));
}

void Back() {
  auto& scenes = App::Get<GameSceneManager>();
  scenes.Run(scenes.BackScene());
}

Person WearerOf(int appearance) {
  return {.Id = appearance,
          .Race = 1 + Pick(appearance, 51, 2),
          .Attribute = 10 + 10 * Pick(appearance, 52, 7),
          .Attitude = 1 + Pick(appearance, 53, 5),
          .Appearance = appearance};
}
