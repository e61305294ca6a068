// What every answer of the game server may hold.
#pragma once
#include "game/net/base_data_model.h"
#include "game/player/user_response.h"
