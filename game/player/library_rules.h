// The bonuses of a collection. Client and server use the same functions.
#pragma once
#include <set>

#include "game/card/card_values.h"
#include "game/enums/character_enums.h"
#include "game/player/user_library_model.h"

// The bonus in hundredths of a per cent: 150 is 1.5 %.
int DefineLibraryBonusValueBy(const UserLibraryModel& library, LibraryEnums::BonusType bonus);
float BonusRate(const UserLibraryModel& library, LibraryEnums::BonusType bonus);  // 1.015
// The per cent by which the recovery time of a credit is shorter.
int CreditDecreaseRate(const UserLibraryModel& library);

// The values that secret cards add to every card of their owner.
SecretBonus SecretBonusOf(const std::vector<UserLibrarySecretCard>& cards);
CharacterEnums::Rarity RarityOf(const SecretCardModel& card);
std::string GetPassiveDescription(const SecretCardModel& card);  // 体力が+50上昇

// The series of all cards that the player ever had, and the tag skills that have taken effect in a fight.
std::set<int> DefineUserOwnedUniqueSeriesIds(const UserLibraryModel& library);
std::set<int> DefineUserOwnedUniqueTagSkillIds(const UserLibraryModel& library);

// The entries that are marked as new in a part of the collection.
std::vector<int> UnreadIds(const UserLibraryModel& library, LibraryEnums::Type type);
bool HasUnread(const UserLibraryModel& library, LibraryEnums::Type type);
