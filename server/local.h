// Runs the server on this machine.
#pragma once
#include "server/game_server.h"

// Settings for a client of a server at this port. `name` is this machine's name on the network. The keys are new; a
// server replaces them by those of its world.
EnvironmentSettings LocalSettings(int port, const std::string& name = "localhost");

// The address at which a server of this name listens. A host's name may belong to several: "0.0.0.0".
std::string ListenAddress(const std::string& name);

// When scripts and tests begin: far from midnight, so that no new day interrupts them.
inline constexpr const char* DateOfScripts = "20261225121500";

// Starts a server inside the current App's process.
GameServer& StartInProcessServer(const std::filesystem::path& world = {});
