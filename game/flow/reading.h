// What can be read on a screen: to tell whether it still shows what it would show if it were opened anew.
#pragma once
#include <map>
#include <string>

#include "engine/scene/player.h"

// Texts, pictures and greyed buttons, each by its place and name.
using Reading = std::map<std::string, std::string>;
Reading ReadAll(const Node& screen);

// Opens the front screen anew, and gives a line for each thing that read otherwise before. What differs between two new
// ones too, or only by the time, is left out. What is new is told once, so the screen should have been open before.
std::string DifferenceToNew(App& app);
