// What the features hold of the player: loaded once after a login, kept up to date by every answer, forgotten on the
// way back to the title.
#pragma once
#include <vector>

#include "engine/scene/app.h"

// All managers that know something of the player, in the order in which they load, merge and forget.
std::vector<Manager*> PlayersManagers();

// One after another, because later ones refer to earlier ones. Never goes on when one fails that the game needs: its
// dialog leads back to the title, unless the game asks by itself (`Unasked`).
Task<> LoadUserData(int flags = 0);
void EndUserTasks();    // what still runs for the player
void ForgetUserData();  // a frame later
