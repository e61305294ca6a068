// Which of the player's cards raise the skills of another one.
#pragma once
#include "game/character/players_cards.h"

// Of `cards`, all that would do; or those that fit best, without any that the player still needs.
UserCharacters FilterSkillFortifyCharacters(const UserCharacterModel& base, const UserCharacters& cards,
                                            bool isRecommended);
bool CanIBadgeForSkillFortify(const UserCharacterModel& card, const UserCharacters& cards);

// Brings the cards to the front whose limit-break wins the base card would take over.
void PartitionLimitBreakOverridenCondition(const UserCharacterModel& base, UserCharacters& materials);
