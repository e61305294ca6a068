// The game's server on this machine.
#pragma once
#include "server/game_server.h"

// Settings with which a client finds a server at this port. Each call makes new keys.
EnvironmentSettings LocalSettings(int port);

// Gives the current App a server in its own process.
GameServer& ServeWithin(const std::filesystem::path& world = {});
