// The game's server on this machine.
#pragma once
#include "server/game_server.h"

// Settings with which a client finds a server at this port, under the name that its machine has for the others. Their
// secrets are new: a server takes those of its world.
EnvironmentSettings LocalSettings(int port, const std::string& name = "localhost");

// Gives the current App a server in its own process.
GameServer& ServeWithin(const std::filesystem::path& world = {});
