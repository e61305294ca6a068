// Converts the teams to and from the form in which they are sent: one text with all of them by their ids. An empty
// place is null.
#pragma once
#include "game/player/user_deck_model.h"

std::string WriteDecks(const std::vector<std::shared_ptr<UserDeckModel>>& decks);
std::optional<std::vector<UserDeckModel>> ReadDecks(const std::string& text);  // nothing when it is damaged
