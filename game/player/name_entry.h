// Who has won the first fight gets a name; from then on the guide leads.
#pragma once
#include <string>

#include "engine/base/task.h"

// False when the server has not kept it. Whoever left between name and guide goes on there.
Task<bool> Introduce();

// How a player is called, also before that.
std::string ShownName(const std::string& name);
