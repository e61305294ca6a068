// What signs requests and receipts. Every account depends on it, so it lies with the accounts.
#pragma once
#include "game/core/settings.h"
#include "server/world.h"

// The settings with the secrets of this world; a new world keeps those that they bring. They are also written into the
// world's folder, if it has one, for the game to find.
EnvironmentSettings WithSecretsOf(World& world, EnvironmentSettings settings, const std::filesystem::path& folder);
