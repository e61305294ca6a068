// Asks a new player's name, until the server has taken one.
#pragma once
#include "engine/base/task.h"

Task<> EnterName();
