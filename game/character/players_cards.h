// The player's cards, and what the player does with each of them. Each answer comes from the player's record as it is
// now. Nothing is noted on the cards, so other players' cards have no use here.
#pragma once
#include <memory>
#include <vector>

#include "game/card/user_character_model.h"
#include "game/player/user_deck_model.h"

using UserCharacters = std::vector<std::shared_ptr<UserCharacterModel>>;
const UserCharacters& PlayersCards();  // empty before they were loaded

bool IsFavorite(const UserCharacterModel& card);
bool IsTraining(const UserCharacterModel& card);
CardUse UseOf(const UserCharacterModel& card);       // in the teams; else in training
bool IsInDeck(const UserCharacterModel& card);       // of any team, as a member or linked
bool CanExchange(const UserCharacterModel& card);    // into points
bool CanBeMaterial(const UserCharacterModel& card);  // for the skills of another card

// The card can break its limit, or there is another one of its kind to raise its skills with.
bool ShouldLimitBreakBadge(const UserCharacterModel& card);
// Whether the card has the highest rarity of its appearance, and can take over wins from another one of these.
bool CanOverrideLimitBreak(const UserCharacterModel& card);
