// Features that are closed by themselves while the rest of the game goes on.
#pragma once

enum class PartialMaintenanceType : int { None = 0, Battle = 1, Quest = 2, Gacha = 3, Shop = 4 };

// True when the feature may be used. Else the player reads why not.
bool CheckMaintenanceIfNeeded(PartialMaintenanceType type);
