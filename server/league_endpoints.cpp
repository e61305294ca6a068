// The leagues and the battleship event: rankings, matches against residents, and results.
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"
#include "game/pvp/npc_match.h"
#include "server/battles.h"
#include "server/battleships.h"
#include "server/credits.h"
#include "server/gifts.h"
#include "server/online/matches.h"
#include "server/online/sides.h"

using MiscEnums::LeagueType;

namespace {

constexpr int Unknown = Status::LAST_SEASON_NOT_FOUND;  // unknown league: the client returns to the title

const UserDeckModel* DeckFor(const Account& account, LeagueType league) {
  const auto flag = league == LeagueType::SLeague ? &UserDeckModel::ForLeagueS : &UserDeckModel::ForLeagueA;
  const auto found = std::ranges::find_if(account.Decks, [&](const auto& deck) { return (*deck).*flag; });
  return found != account.Decks.end() ? found->get() : account.Decks.empty() ? nullptr : account.Decks.front().get();
}

// The ids of the cards that can fight, in the order of the team.
std::vector<std::string> FightersOf(const PvpParticipants& side) {
  std::vector<std::string> fighters;
  for (const UserDeckSlotModel& slot : side.Slots) {
    const auto card = FindBy(side.Characters, &UserCharacterModel::ObjectCd, slot.CharacterCd);
    if (card && card->Style() != CharacterEnums::Style::Support) fighters.push_back(slot.CharacterCd);
  }
  return fighters;
}

int WhyNotLeague(const Account& player, LeagueType league) {
  if (league != LeagueType::ALeague && league != LeagueType::SLeague) return Unknown;
  if (!IsReleased(league, player.Quests, player.Info.Leagues)) return Status::LEAGUE_NOT_RELEASED;
  return IsCounting() ? Status::LEAGUE_SEASON_ENDED : 0;
}

// ---- matches

// For a client that may have missed some items. `Added` brings the missing ones, `Updated` sets the counts.
Diff<UserItemModel> Recounted(const Account& player) {
  Diff<UserItemModel> items{.Added = player.Items};
  auto& held = items.Updated.emplace();
  for (const auto& item : player.Items) held.emplace_back(std::make_shared<UserItemModel>(*item))->Count = 0;
  return items;
}

// Ends a match that the player has left: it is lost, unless its room has a result. If that was counted already, the
// answer brings the missed results.
PvpGetBattleResultResponse ResumeBattleEnd(CallContext& context) {
  World& world = context.World;
  LeagueBook& book = LeagueBookOf(world, context.Player.UserId);
  const PlayedMatch match = book.Match;
  const auto room = world.Read(Matches, match.RoomId);
  const bool isNone = match.RoomId.empty() || (room && !room->IsOver && IsFighting(book));
  if (!isNone) return EndMatch(context, room ? room->Winners : std::vector<std::string>(FightersOfSide));
  PvpGetBattleResultResponse answer;
  answer.BattleResults = std::exchange(book.Missed, {});
  const bool isNews = !answer.BattleResults.empty();
  answer.Info = isNews ? context.Player.Info : UserInfoModel();
  answer.Info->UserCreditSet = CreditsNow(context.Player);  // a match without a winner returns its credit
  if (!isNews) return answer;
  answer.Items = Recounted(context.Player);
  answer.UserNotice = NoticesOf(context.Player);
  return answer;
}

PvpLeagueBattleStartResponse Start(CallContext& context, const PlayedMatch& match, const UserDeckModel* deck) {
  Account& player = context.Player;
  PvpLeagueBattleStartResponse answer;
  answer.RoomId = match.RoomId;
  answer.Player = SideOf(context.World, player, deck, match.League, match.BattleShipId);
  const auto rival = FindRival(context.World, player, match.League);
  if (FightersOf(answer.Player).size() < FightersOfSide || !rival) return context.Refuse(Status::NotFoundDeck);
  if (!BeginMatch(context, match)) return context.Refuse(Status::NotEnoughCredit);
  answer.Enemy = SideOf(context.World, *rival, DeckFor(*rival, match.League), match.League, match.BattleShipId);
  answer.Enemy.UserCd = "npc";
  answer.Enemy.SelectCharacterCds = FightersOf(answer.Enemy);
  answer.Enemy.SelectCharacterCds.resize(std::min(answer.Enemy.SelectCharacterCds.size(), FightersOfSide));
  return answer;
}

PvpLeagueBattleStartResponse StartLeague(CallContext& context) {
  const auto ticket = TakeTicket(context);
  const int fault = ticket ? WhyNotLeague(context.Player, ticket->League) : Unknown;
  if (fault) return context.Refuse(fault);
  return Start(context, {.RoomId = RandomUuid(), .League = ticket->League}, DeckFor(context.Player, ticket->League));
}

PvpLeagueBattleStartResponse StartShip(CallContext& context) {
  const auto ticket = TakeTicket(context);
  if (!ticket || ticket->BattleShipId < 1) return context.Refuse(Unknown);
  if (!IsInTerm(ticket->BattleShipId)) return context.Refuse(Status::DurationError);
  const auto deck =
      FindBy(context.Player.Decks, &UserDeckModel::DeckId, std::max(context.Player.Info.BattleShipDeckId, 1));
  return Start(context, {.RoomId = RandomUuid(), .BattleShipId = ticket->BattleShipId}, deck.get());
}

// The client reports matches against residents, so only plausible results are accepted.
PvpGetBattleResultResponse End(CallContext& context) {
  const LeagueBook& book = LeagueBookOf(context.World, context.Player.UserId);
  const auto winners = FromJson<std::vector<std::string>>(context.Text("battleResults"));
  const auto canBe = [&](const std::string& one) {
    return one.empty() || one == "npc" || one == context.Player.UserId;
  };
  const auto isSoon = [&] {
    const auto won = std::size_t(std::ranges::count(*winners, context.Player.UserId));
    return !TookItsTime(book.Match.Since, won);
  };
  if (book.Match.RoomId.empty() || context.World.Read(Matches, book.Match.RoomId) ||
      book.Match.RoomId != context.Text("roomId") || !winners || winners->size() != FightersOfSide ||
      !std::ranges::all_of(*winners, canBe) || isSoon())
    return context.Refuse(Status::NotFoundBattleSession);
  return EndMatch(context, *winners);
}

// For matches between players the room has the result.
PvpGetBattleResultResponse GetBattleResult(CallContext& context) {
  const std::string room = context.Text("roomId");
  const auto match = context.World.Read(Matches, room);
  if (!match || LeagueBookOf(context.World, context.Player.UserId).Match.RoomId != room)
    return context.Refuse(Status::NotFoundBattleSession);
  if (!match->IsOver) throw std::runtime_error("the result is not stored yet");  // the client asks again
  return EndMatch(context, match->Winners);
}

// ---- rankings

// Players outside the ranking come after the last place that is shown.
int PlaceToTell(const Standings& standings, const Account& player, LeagueType league) {
  const int place = PlaceIn(standings, player.UserId);
  return place > 0 ? place : LastPlaceTold(league) + 1;
}

PvpTopResponse Top(CallContext& context) {
  World& world = context.World;
  const auto league = LeagueType(context.Int("leagueType"));
  if (const int fault = WhyNotLeague(context.Player, league); fault && fault != Status::LEAGUE_SEASON_ENDED)
    return context.Refuse(fault);
  PvpTopResponse answer;
  const Standings standings = StandingsOf(world, league);
  answer.UserOverallRank = PlaceToTell(standings, context.Player, league);
  answer.PreviousScore = -1;
  for (SeasonResult& result : LeagueBookOf(world, context.Player.UserId).Results) {
    if (result.Record.LeagueType == league && !std::exchange(result.IsTold, true))
      answer.PreviousScore = result.Record.Score;
  }
  TellRankings(context, standings, answer);
  return answer;
}

PvpPreviousSeasonResponse PreviousSeason(CallContext& context) {
  World& world = context.World;
  const auto league = LeagueType(context.Int("leagueType"));
  const int season = SeasonAt(Now()) - 1;
  const Standings standings = StandingsAt(world, league, season);
  PvpPreviousSeasonResponse answer;
  answer.UserOverallRank = PlaceToTell(standings, context.Player, league);
  answer.PreviousScore = -1;
  for (const SeasonResult& result : LeagueBookOf(world, context.Player.UserId).Results) {
    if (result.Season == season && result.Record.LeagueType == league) answer.UserLeague = result.Record;
  }
  TellRankings(context, standings, answer);
  return answer;
}

PvpGetCurrentRankingsResponse CurrentRankings(CallContext& context) {
  const auto placeIn = [&](LeagueType league) {
    return PlaceIn(StandingsOf(context.World, league), context.Player.UserId) - 1;
  };
  PvpGetCurrentRankingsResponse answer;
  answer.RankingLeagueA = placeIn(LeagueType::ALeague), answer.RankingLeagueS = placeIn(LeagueType::SLeague);
  return answer;
}

PvpTopResponse ShipTop(CallContext& context) {
  PvpTopResponse answer;
  const Standings standings = ShipStandings(context.World, context.Int("battleShipId"));
  answer.UserOverallRank = PlaceIn(standings, context.Player.UserId);
  answer.PreviousScore = -1;
  TellRankings(context, standings, answer);
  return answer;
}

BattleShipRankResponse ShipRank(CallContext& context) {
  BattleShipRankResponse answer;
  answer.Rank = PlaceIn(ShipStandings(context.World, context.Int("battleShipId")), context.Player.UserId);
  return answer;
}

UserResponse SetShipDeck(CallContext& context) {
  const int deck = context.Int("deckId");
  const auto& limits = context.Player.Info.LimitCount;  // absent until the player has changed a team
  if (deck < 1 || deck > (limits ? limits->Deck : 1)) return context.Refuse(Status::NotFoundDeck);
  context.Player.Info.BattleShipDeckId = deck;
  return {};
}

BattleShipSyncResponse SyncShip(CallContext& context) {
  BattleShipSyncResponse answer;
  for (const int place : std::exchange(LeagueBookOf(context.World, context.Player.UserId).ShipPlaces, {})) {
    BattleShipRankResponse& notice = answer.EndNotices.emplace_back();
    notice.Rank = place - 1;
  }
  return answer;
}

// Ends past seasons before the call is answered.
template <auto Function>
auto InSeason(CallContext& context) {
  TurnSeasons(context.World);
  auto answer = Function(context);
  answer.UserNotice = NoticesOf(context.Player);  // the end of a season may bring presents
  return answer;
}

}  // namespace

void AddLeagueEndpoints(Endpoints& endpoints) {
  endpoints["pvp/league/top"] = Answers<InSeason<Top>>();
  endpoints["pvp/league/previousSeason"] = Answers<InSeason<PreviousSeason>>();
  endpoints["pvp/league/currentRankings"] = Answers<InSeason<CurrentRankings>>();
  endpoints["pvp/league/battleStart"] = Answers<InSeason<StartLeague>>();
  endpoints["pvp/league/battleEnd"] = endpoints["pvp/battleShip/battleEnd"] = Answers<End>();
  endpoints["pvp/league/getBattleResult"] = endpoints["pvp/battleShip/getBattleResult"] = Answers<GetBattleResult>();
  endpoints["pvp/league/resumeBattleEnd"] = Answers<ResumeBattleEnd>();
  endpoints["pvp/battleShip/top"] = Answers<InSeason<ShipTop>>();
  endpoints["pvp/battleShip/getRank"] = Answers<ShipRank>();
  endpoints["pvp/battleShip/setDeck"] = Answers<SetShipDeck>();
  endpoints["pvp/battleShip/battleStart"] = Answers<InSeason<StartShip>>();
  endpoints["pvp/battleShip/sync"] = Answers<InSeason<SyncShip>>();
}
