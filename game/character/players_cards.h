// The player's cards, and how the player uses them: as favourite, in teams, in training. The answers come from the
// player's record, not from the cards, so for other players' cards they are false or None.
#pragma once
#include <memory>
#include <vector>

#include "game/card/user_character_model.h"
#include "game/player/user_deck_model.h"

using UserCharacters = std::vector<std::shared_ptr<UserCharacterModel>>;
const UserCharacters& PlayersCards();  // empty before they were loaded

bool IsFavorite(const UserCharacterModel& card);
bool IsTraining(const UserCharacterModel& card);
CardUse UseOf(const UserCharacterModel& card);       // in a team, else in training
bool IsInDeck(const UserCharacterModel& card);       // in any team, as a member or as a linked card
bool CanExchange(const UserCharacterModel& card);    // can be turned into points
bool CanBeMaterial(const UserCharacterModel& card);  // can be used up to raise the skills of another card

// Whether the card can break its limit, or the player has another one of its kind to raise its skills.
bool ShouldLimitBreakBadge(const UserCharacterModel& card);
// Whether the card has the highest rarity among the player's cards of its appearance, and can take over the limit-break
// wins of one of them.
bool CanOverrideLimitBreak(const UserCharacterModel& card);
