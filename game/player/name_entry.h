// A new player enters a name after the first fight. The tutorial follows.
#pragma once
#include <string>

#include "engine/base/task.h"

// False when the server has not stored the tutorial's step. A name that was entered before is not asked for again.
Task<bool> Introduce();

// How a player is called, also before that.
std::string ShownName(const std::string& name);
