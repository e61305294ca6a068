// Selects cards of the player to raise the skills of another card.
#pragma once
#include "game/character/players_cards.h"

// Returns the cards that can raise the skills of `base`. With `isRecommended` only those that fit best, without cards
// that the player still needs.
UserCharacters FilterSkillFortifyCharacters(const UserCharacterModel& base, const UserCharacters& cards,
                                            bool isRecommended);
bool CanIBadgeForSkillFortify(const UserCharacterModel& card, const UserCharacters& cards);

// Brings the cards to the front whose limit-break wins the base card would take over.
void PartitionLimitBreakOverridenCondition(const UserCharacterModel& base, UserCharacters& materials);
