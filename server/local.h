// The game's server on this machine.
#pragma once
#include "server/game_server.h"

// Settings with which a client finds a server at this port, under the name that its machine has for the others. A world
// keeps the keys that it was given first, and without one they last for this run.
EnvironmentSettings SettingsIn(const std::filesystem::path& world, int port, const std::string& name = "localhost");

// Gives the current App a server in its own process.
GameServer& ServeWithin(const std::filesystem::path& world = {});
