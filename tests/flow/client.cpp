// Separate from client.h, so that a new screen does not recompile all tests.
#include "tests/flow/client.h"

#include "game/core/scene_names.h"

void Client::Start() {
  App::Get<MasterData>().LoadLocalMasters();
  Go(SceneNames::Top);
}
