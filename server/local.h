// Runs the server on this machine.
#pragma once
#include "server/game_server.h"

// Settings for a client of a server at this port. `name` is this machine's name on the network. The keys are new; a
// server replaces them by those of its world.
EnvironmentSettings LocalSettings(int port, const std::string& name = "localhost");

// Starts a server inside the current App's process.
GameServer& StartInProcessServer(const std::filesystem::path& world = {});
