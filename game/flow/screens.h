// The list of all screens.
#pragma once
#include <vector>

#include "game/gui/screen_facts.h"

const ScreenFacts* FactsOf(SceneName scene);  // null for a screen that does not exist
std::vector<SceneName> AllScreens();
