// Single features that are closed for maintenance while the rest of the game is open.
#pragma once

enum class PartialMaintenanceType : int { None = 0, Battle = 1, Quest = 2, Gacha = 3, Shop = 4 };

// True when the feature is open. Otherwise a dialog tells the player why not.
bool CheckMaintenanceIfNeeded(PartialMaintenanceType type);
