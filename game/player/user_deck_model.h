#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/record.h"

// A place in a deck: a card and the cards linked to it, by their codes.
struct UserDeckSlotModel {
  RECORD((std::string, CharacterCd, "characterCd"), (std::vector<std::string>, linkCharacterCds, "linkCharacterCds"))
};

// A team of the player. The card in the first slot leads it.
struct UserDeckModel {
  RECORD((std::string, ObjectCd, "objectCd"), (int, DeckId, "deckId"), (std::string, DeckName, "deckName"),
         (std::vector<UserDeckSlotModel>, Slots, "slots"), (bool, ForLeagueA, "forLeagueA"),
         (bool, ForLeagueS, "forLeagueS"))
};

// How a player uses a card. Of several uses the last one in this order counts.
enum class CardUse { None, Training, Linked, Member, Leader };
CardUse UseIn(const UserDeckModel& deck, std::string_view characterCd);
CardUse UseIn(const std::vector<std::shared_ptr<UserDeckModel>>& decks, std::string_view characterCd);
