#pragma once

#include "game/card/user_character_model.h"

// A place in a deck: a card and the cards linked to it.
struct UserDeckSlotModel {
  RECORD((std::string, CharacterCd, "characterCd"), (std::vector<std::string>, linkCharacterCds, "linkCharacterCds"))

  std::shared_ptr<UserCharacterModel> UserCharacter;  // the card itself, if the player has it
};

// A team of the player. The card in the first slot leads it.
struct UserDeckModel {
  RECORD((std::string, ObjectCd, "objectCd"), (int, DeckId, "deckId"), (std::string, DeckName, "deckName"),
         (std::vector<UserDeckSlotModel>, Slots, "slots"), (bool, ForLeagueA, "forLeagueA"),
         (bool, ForLeagueS, "forLeagueS"))
};
