// The player's data in all features: loaded after a login, updated by each answer of the server, forgotten on the
// return to the title.
#pragma once
#include <vector>

#include "engine/scene/app.h"
#include "game/core/caller.h"

// All managers with data of the player. They load, merge and reset in this order.
std::vector<Manager*> PlayersManagers();

// One after another, because later ones refer to earlier ones. Never goes on when one fails that the game needs: its
// dialog leads back to the title, unless the game asks by itself.
Task<> LoadUserData(Caller by);
void EndUserTasks();    // what still runs for the player
void ForgetUserData();  // a frame later
