// The keys that sign requests and receipts. Accounts are useless without them, so they are stored in the same file.
#pragma once
#include "game/core/settings.h"
#include "server/world.h"

// The settings with this world's keys. A new world takes the keys from the settings. The result is also written into
// the world's folder, where the game finds it.
EnvironmentSettings WithSecretsOf(World& world, EnvironmentSettings settings, const std::filesystem::path& folder);
