#include "game/pvp/show/match_entry.h"

#include <algorithm>

#include "game/card/target_groups.h"
#include "game/core/collections.h"
#include "game/gui/dialogs.h"
#include "game/player/credit_controller.h"
#include "game/player/show/credit_add_popup.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/player/user_manager.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/pvp_errors.h"
#include "game/pvp/pvp_participants.h"

using MiscEnums::LeagueType;

namespace {

constexpr int CreditsOfMatch = 1;

// Whether the team has the cards that the league's event asks for.
bool HasWanted(const PvpParticipants::Cards& team, LeagueType league) {
  using Kind = TargetGroupContext::Kind;
  const TargetGroupContext wanted = DefineTargetGroupContextsBy(league);
  if (wanted.Cards.empty()) return true;
  if (wanted.Type == Kind::Card || (wanted.Type == Kind::Character && wanted.Cards.size() < FightersOfSide))
    return false;
  return std::ranges::all_of(wanted.Cards, [&](const CharacterCardModel* card) {
    return FindBy(team, &UserCharacterModel::CharacterCardId, card->CharacterCardId) != nullptr;
  });
}

}  // namespace

bool IsPlayableInMatch(const UserDeckModel* deck, LeagueType league) {
  if (!deck) return false;
  const auto team = App::Get<UserManager>().GetUser().MembersOf(*deck);
  return HasWanted(team, league) && std::size_t(std::ranges::count_if(team, [&](const auto& card) {
                                      return card->Style() != CharacterEnums::Style::Support &&
                                             !IsCharacterBannedUnder(*card, league);
                                    })) >= FightersOfSide;
}

Task<bool> IsOpenForMatches(LeagueType league, int battleShipId) {
  const bool isShip = league == LeagueType::None;
  if (isShip ? IsInTerm(battleShipId) : !IsCounting()) co_return true;
  const ErrorText closed = FindError(isShip ? Status::DurationError : Status::LEAGUE_SEASON_ENDED, PvpErrors);
  const std::string next = isShip ? NextTermText() : "";
  co_await Tell(closed.Title, next.empty() ? closed.Message : closed.Message + "\n" + next);
  co_return false;
}

Task<bool> MayEnterMatch(std::shared_ptr<UserDeckModel> deck, LeagueType league) {
  if (!IsPlayableInMatch(deck.get(), league)) {
    co_await Tell("", "バトルに参加可能なキャラクターがチームに不足しています。");
    co_return false;
  }
  const auto& credits = App::Get<CreditController>();
  if (!credits.CanYouPlayBattleBy(CreditsOfMatch, false))
    co_await Open<CreditAddPopup>(CreditAddPopup::Wish{.Count = CreditsOfMatch});
  if (!credits.CanYouPlayBattleBy(CreditsOfMatch, false)) co_return false;
  const auto what = league == LeagueType::None ? CreditConfirmPopup::For::BattleShip : CreditConfirmPopup::For::League;
  co_return (co_await Open<CreditConfirmPopup>(CreditsOfMatch, false, what)).value_or(false);
}
