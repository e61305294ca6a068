#include "server/online/matchmaker.h"

#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "server/online/sides.h"

namespace {

struct Wish {
  RECORD((std::string, UserCd, "userCd"), (MiscEnums::LeagueType, League, "leagueType"),
         (int, BattleShipId, "battleShipId"))
};

}  // namespace

void Matchmaker::Hear(const GuestPtr& guest, const SocketEvent& event) {
  const bool isShip = event.Name == "matchingAsyncBattleShip";
  if (!isShip && event.Name != "matchingAsync") return;
  const auto wish = event.Arguments.empty() ? std::nullopt : FromJson<Wish>(event.Arguments[0]);
  const bool hasGoal = wish && (isShip ? wish->BattleShipId > 0
                                       : wish->League == MiscEnums::LeagueType::ALeague ||
                                             wish->League == MiscEnums::LeagueType::SLeague);
  if (!hasGoal || wish->UserCd != guest->UserCd) return guest->Tell({"invalidParameter"});
  // The search may outlast the opening hours, and a league needs a certain progress.
  const auto player = _server.World.Read(Accounts, guest->UserCd);
  const bool isOpen = isShip ? IsInTerm(wish->BattleShipId) : !IsCounting();
  if (!player || !isOpen || (!isShip && !IsReleased(wish->League, player->Quests, player->Info.Leagues)))
    return guest->Tell({"canNotExecuteCommand"});
  Leave(guest);
  const auto league = isShip ? MiscEnums::LeagueType::None : wish->League;
  const int ship = isShip ? wish->BattleShipId : 0;
  const auto other = std::ranges::find_if(_waiting, [&](const Waiting& one) {
    return one.League == league && one.BattleShipId == ship && one.Who->UserCd != guest->UserCd;
  });
  if (other == _waiting.end()) return _waiting.push_back({guest, league, ship, Patience});
  const GuestPtr first = other->Who;
  const std::string room =
      _rooms.Prepare({.UserCds = {first->UserCd, guest->UserCd}, .League = league, .BattleShipId = ship});
  _waiting.erase(other);
  for (const GuestPtr& one : {first, guest}) one->Tell({"matched", {ToJson(_rooms.Address()), ToJson(room)}});
}

void Matchmaker::Leave(const GuestPtr& guest) {
  std::erase_if(_waiting, [&](const Waiting& one) { return one.Who == guest; });
}

bool Matchmaker::Has(const GuestPtr& guest) const { return std::ranges::count(_waiting, guest, &Waiting::Who) > 0; }

void Matchmaker::Pass(float seconds) {
  std::vector<Waiting> alone;
  std::erase_if(_waiting, [&](Waiting& one) {
    one.Left -= seconds;
    if (one.Left <= 0) alone.push_back(one);
    return one.Left <= 0;
  });
  for (const Waiting& one : alone) {
    const auto [iv, text] =
        IssueTicket(_server.World, {.UserCd = one.Who->UserCd, .League = one.League, .BattleShipId = one.BattleShipId});
    one.Who->Tell(WithBytes("timeout", iv, text));
  }
}
