#include "game/pvp/match_rules.h"

#include <algorithm>

#include "game/card/target_groups.h"
#include "game/core/collections.h"
#include "game/player/user_manager.h"
#include "game/pvp/pvp_participants.h"

using MiscEnums::LeagueType;

// Whether the team has the cards that the league's event asks for.
static bool HasWanted(const PvpParticipants::Cards& team, LeagueType league) {
  using Kind = TargetGroupContext::Kind;
  const TargetGroupContext wanted = DefineTargetGroupContextsBy(league);
  if (wanted.Cards.empty()) return true;
  if (wanted.Type == Kind::Card || (wanted.Type == Kind::Character && wanted.Cards.size() < FightersOfSide))
    return false;
  return std::ranges::all_of(wanted.Cards, [&](const CharacterCardModel* card) {
    return FindBy(team, &UserCharacterModel::CharacterCardId, card->CharacterCardId) != nullptr;
  });
}

bool IsPlayableInMatch(const UserDeckModel* deck, LeagueType league) {
  if (!deck) return false;
  const auto team = App::Get<UserManager>().GetUser().MembersOf(*deck);
  return HasWanted(team, league) && std::size_t(std::ranges::count_if(team, [&](const auto& card) {
                                      return card->Style() != CharacterEnums::Style::Support &&
                                             !IsCharacterBannedUnder(*card, league);
                                    })) >= FightersOfSide;
}
