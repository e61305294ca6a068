// The complete game, drawn in software, with its own server and all tables loaded.
#pragma once
#include "engine/base/files.h"
#include "engine/ui/player.h"
#include "game/art/game_pictures.h"
#include "game/core/upward.h"
#include "game/master/master_data.h"
#include "server/local.h"

struct DrawnGame {
  DrawnGame() {
    Source.WhoWears = WearerOf;
    StartInProcessServer();
    App::Get<MasterData>().LoadLocalMasters();
  }
  GamePictures Source;
  App Game{{.Source = &Source, .Content = ContentFolder(), .ByHand = true}};
  App::Scope Scope{Game};
  Player By{Game};
};
