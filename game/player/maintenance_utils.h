// Features that are closed by themselves while the rest of the game goes on.
#pragma once
#include "game/player/user_info_model.h"

// True when the feature may be used. Else the player reads why not.
bool CheckMaintenanceIfNeeded(PartialMaintenanceType type);
