#include "game/deck/deck_manager.h"

#include "game/deck/deck_errors.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"

Task<> DeckManager::LoadUserData() { co_await SendNeeded(Call<UserResponse>{"deck", "getUserData", DeckErrors}); }
