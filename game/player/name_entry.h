// A new player enters a name after the first fight. The tutorial follows.
#pragma once
#include <string>

#include "engine/base/task.h"

// False when the server has not stored the tutorial's step. A name that was entered before is not asked for again.
Task<bool> Introduce();

// The name to show for a player who may not have entered one yet.
std::string ShownName(const std::string& name);
