// Who has won the first fight gets a name; from then on the guide leads.
#pragma once
#include "engine/base/task.h"

// False when the server has not kept it. Whoever left between name and guide goes on there.
Task<bool> Introduce();
