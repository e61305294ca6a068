// The game's server on this machine.
#pragma once
#include "server/game_server.h"

// Settings with which a client finds a server at this port. They are made once for each world.
EnvironmentSettings SettingsIn(const std::filesystem::path& world, int port);

// Gives the current App a server in its own process.
GameServer& ServeWithin(const std::filesystem::path& world = {});
