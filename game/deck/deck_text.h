// Teams on their way to the server: one text that holds them all by their ids. A card or a link that is missing is
// null.
#pragma once
#include "game/player/user_deck_model.h"

std::string WriteDecks(const std::vector<std::shared_ptr<UserDeckModel>>& decks);
std::optional<std::vector<UserDeckModel>> ReadDecks(const std::string& text);  // nothing when it is damaged
