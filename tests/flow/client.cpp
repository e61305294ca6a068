// Stands apart from client.h, which all tests read: a new screen does not concern them.
#include "tests/flow/client.h"

#include "game/core/scene_names.h"

void Client::Start() {
  App::Get<MasterData>().LoadLocalMasters();
  Go(SceneNames::Top);
}
