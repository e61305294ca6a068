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

Person WearerOf(int appearance) { return StrangerNumbered(appearance); }
