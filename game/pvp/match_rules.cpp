#include "game/pvp/match_rules.h"

#include <algorithm>

#include "game/card/target_groups.h"
#include "game/deck/lineup.h"

using MiscEnums::LeagueType;

// Whether the team has the cards that the league's present event asks for.
static bool HasWanted(const UserDeckModel& deck, LeagueType league) {
  using Kind = TargetGroupContext::Kind;
  const TargetGroupContext wanted = DefineTargetGroupContextsBy(league);
  if (wanted.Cards.empty()) return true;
  if (wanted.Type == Kind::Card || (wanted.Type == Kind::Character && wanted.Cards.size() < FightersOfSide))
    return false;
  return std::ranges::all_of(wanted.Cards, [&](const CharacterCardModel* card) {
    return std::ranges::any_of(deck.Slots, [&](const UserDeckSlotModel& slot) {
      return slot.UserCharacter && slot.UserCharacter->CharacterCardId == card->CharacterCardId;
    });
  });
}

bool IsPlayableInMatch(const UserDeckModel* deck, LeagueType league) {
  return deck && HasWanted(*deck, league) &&
         std::size_t(std::ranges::count_if(deck->Slots, [&](const UserDeckSlotModel& slot) {
           return slot.UserCharacter && slot.UserCharacter->Style() != CharacterEnums::Style::Support &&
                  !IsCharacterBannedUnder(*slot.UserCharacter, league);
         })) >= FightersOfSide;
}
