// The player's data in all features: loaded after a login, updated by each answer of the server, forgotten on the
// return to the title.
#pragma once
#include <vector>

#include "engine/scene/app.h"
#include "game/core/caller.h"

// All managers with data of the player. They load, merge and reset in this order.
std::vector<Manager*> PlayersManagers();

// Loads the managers one after another, because later ones refer to earlier ones. Does not return when one fails that
// the game needs. A dialog then leads to the title, unless the game has made the call by itself.
Task<> LoadUserData(Caller by);
void EndUserTasks();    // ends the managers' running tasks
void ForgetUserData();  // call it one frame after EndUserTasks
