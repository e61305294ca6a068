#include "game/pvp/show/match_entry.h"

#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/player/credit_controller.h"
#include "game/player/outbox.h"
#include "game/player/show/credit_add_popup.h"
#include "game/player/show/credit_confirm_popups.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/match_rules.h"
#include "game/pvp/pvp_errors.h"

using MiscEnums::LeagueType;

constexpr int CreditsOfMatch = 1;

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
  const bool isSure = (co_await Open<CreditConfirmPopup>(CreditsOfMatch, false, what)).value_or(false);
  if (isSure) co_await Busy(App::Get<Outbox>().SendTeams());  // the server tells the opponent of them
  co_return isSure;
}
