// Reads a whole screen, to check whether an open screen still shows what a new one would.
#pragma once
#include <map>
#include <string>

#include "engine/ui/player.h"

// The texts, pictures and disabled buttons, by name and position.
using Reading = std::map<std::string, std::string>;
Reading ReadAll(const Node& screen);

// Opens the front screen again and lists what has changed. Leaves out times, and what also differs between two new
// screens. Badges for new things are shown only once, so the screen must have been open before.
std::string DifferenceToNew(App& app);
