#include "server/online/rooms.h"

#include <limits>

#include "engine/base/log.h"
#include "engine/device/random.h"
#include "game/core/collections.h"
#include "server/calendar.h"
#include "server/leagues.h"
#include "server/online/referee.h"
#include "server/online/sides.h"

namespace {

constexpr std::size_t Rounds = FightersOfSide, MostPingBytes = 1032;
// Seconds for each phase. Players who take part never reach them.
constexpr float ToJoin = 10, ToChoose = 45, ToLoad = 90, ToGoOn = 35, ToTellTheEnd = 10, ToAsk = 120;
constexpr float WonByStep = 0.2f;  // seconds that each step of a fight adds
constexpr float Gone = 10;         // seconds without a datagram after which a player with a connection has left
// When both players fall silent at once, or the server itself stands still, that is an outage. The connections that it
// breaks are lost within the time after it.
constexpr float Standstill = 3, AfterOutage = 10;
const std::map<std::string, std::string> NoForm;

struct Entrance {
  RECORD((std::string, RoomId, "roomId"), (std::string, UserCd, "userCd"), (std::optional<int>, DeckId, "deckId"))
};

struct Readiness {
  RECORD((std::string, Rehearsal, "rehearsal"))
};

std::vector<std::string> Codes(const SocketEvent& event) {
  const auto text = event.Text(0);
  return (text ? FromJson<std::vector<std::string>>(*text) : std::nullopt).value_or(std::vector<std::string>());
}

// The player has asked for the result, or it was counted without that.
bool IsCounted(World& world, const std::string& id, const std::string& player) {
  return LeagueBookOf(world, player).Match.RoomId != id;
}

}  // namespace

// Matches that were running when the server ended have no winner.
Rooms::Rooms(GameServer& server, Relay& relay) : _server(server), _relay(relay) {
  const App::Scope scope(server.Rules());
  for (const std::string& id : server.World.Keys(Matches)) {
    if (!server.World.Read(Matches, id)->DisplayRoomId.empty()) continue;  // an exhibition may still be entered
    server.World.Edit(Matches, id)->IsOver = true;
    _toCount.emplace_back(id, ToAsk);
  }
  server.World.Store();
}

std::string Rooms::Address() const {
  return Format("{0}:{1}", _server.Settings().MatchingServerName, _server.Settings().MatchingServerPort);
}

std::string Rooms::Prepare(Match match) {
  World& world = _server.World;
  for (const std::string& id : world.Keys(Matches)) {  // removes those that are over and counted
    const auto old = world.Read(Matches, id);
    const auto isCounted = [&](const std::string& player) { return IsCounted(world, id, player); };
    if (old->IsOver && std::ranges::all_of(old->UserCds, isCounted)) world.Remove(Matches, id);
  }
  const std::string id = RandomUuid();
  _rooms[id] = {.Match = match, .Left = ToJoin};
  world.Add(Matches, id, std::move(match));
  return id;
}

void Rooms::TellAll(const Room& room, const SocketEvent& event) {
  for (const Seat& seat : room.Seats) {
    if (seat.Who) seat.Who->Tell(event);
  }
}

Rooms::Entry Rooms::RoomOf(const GuestPtr& guest) {
  return std::ranges::find_if(_rooms, [&](const auto& entry) { return FindBy(entry.second.Seats, &Seat::Who, guest); });
}

void Rooms::Hear(const GuestPtr& guest, const SocketEvent& event) {
  if (event.Name == "join") return Join(guest, event);
  const Entry room = RoomOf(guest);
  if (room == _rooms.end()) return;
  Seat& seat = *FindBy(room->second.Seats, &Seat::Who, guest);
  if (event.Name == "select") {
    Select(room, seat, event);
  } else if (event.Name == "ready") {
    Ready(room, seat, event);
  } else if (event.Name == "end") {
    End(room, seat, event);
  } else if (event.Name == "action" && event.Bytes && event.Bytes->size() <= MostPingBytes) {
    std::string told = *event.Bytes;
    for (const Seat& other : room->second.Seats) {
      if (!other.Who || other.Who == guest) continue;
      // Counts only commands that the other player's machine also reads.
      if (auto ping = DecodePing(told); ping && ping->Flag == PingPong::Ping) {
        _relay.Hear(guest->Id, ping->Data);
        told = Encode(*ping);
      }
      other.Who->Tell(WithBytes("actionEnd", told));
    }
  }
}

void Rooms::Join(const GuestPtr& guest, const SocketEvent& event) {
  const auto entrance = event.Arguments.empty() ? std::nullopt : FromJson<Entrance>(event.Arguments[0]);
  const auto match = entrance ? _server.World.Read(Matches, entrance->RoomId) : nullptr;
  if (entrance && !match) return guest->Tell({"memberDisconnect"});  // the other player has already given it up
  const auto player = _server.World.Read(Accounts, guest->UserCd);
  const bool isInvited = match && !match->IsOver && std::ranges::count(match->UserCds, guest->UserCd) > 0;
  if (!isInvited || !player || entrance->UserCd != guest->UserCd || Has(guest))
    return guest->Tell({"canNotExecuteCommand"});
  const auto deck = FindBy(player->Decks, &UserDeckModel::DeckId, entrance->DeckId.value_or(0));
  PvpParticipants side = match->IsExhibition()
                             ? ExhibitionSideOf(_server.World, *player)
                             : SideOf(_server.World, *player, deck.get(), match->League, match->BattleShipId);
  Room& room = _rooms[entrance->RoomId];
  if (room.Is != Joining || FindBy(room.Seats, &Seat::UserCd, guest->UserCd))
    return guest->Tell({"canNotExecuteCommand"});
  room.Match = *match;
  side.Id = int(room.Seats.size()) + 1;
  room.Seats.push_back({.Who = guest, .Id = guest->Id, .UserCd = guest->UserCd, .Side = std::move(side)});
  if (!match->IsExhibition()) room.Left = ToJoin;  // waiting for a friend has no limit
  if (room.Seats.size() < 2) return;
  room.Is = Choosing;
  room.Left = ToChoose;
  room.Sides = ToRoomJson({room.Seats[0].Side, room.Seats[1].Side});
  TellAll(room, {"organize", {room.Sides}});
  for (Seat& seat : room.Seats) seat.Side.Setup();  // finds the cards that may be chosen
}

void Rooms::Select(Entry room, Seat& seat, const SocketEvent& event) {
  const auto chosen = Codes(event);
  const auto cards = seat.Side.Chosen(chosen);
  const bool isValid = chosen.size() == FightersOfSide && Distinct(chosen, std::identity()).size() == FightersOfSide &&
                       std::ranges::count(cards, nullptr) == 0;
  if (room->second.Is != Choosing || !seat.Chosen.empty() || !isValid) return seat.Who->Tell({"invalidParameter"});
  seat.Chosen = chosen;
  for (const Seat& other : room->second.Seats) {
    if (other.Who && &other != &seat) other.Who->Tell({"selected", event.Arguments});
  }
  auto& seats = room->second.Seats;
  if (std::ranges::any_of(seats, [](const Seat& one) { return one.Chosen.empty(); })) return;
  room->second.Is = Loading;
  room->second.Left = ToLoad;
  _relay.Open(room->first, {seats[0].Who->Id, seats[1].Who->Id});
  TellAll(room->second, {"load", {std::to_string(UdpPort)}});
}

void Rooms::Ready(Entry room, Seat& seat, const SocketEvent& event) {
  const auto told = event.Arguments.empty() ? std::nullopt : FromJson<Readiness>(event.Arguments[0]);
  seat.Rehearsal = told.value_or(Readiness()).Rehearsal;
  seat.IsReady = room->second.Is == Loading;
  const auto& seats = room->second.Seats;
  if (!std::ranges::all_of(seats, &Seat::IsReady)) return;
  if (seats[0].Rehearsal != seats[1].Rehearsal) {  // the two games have different versions
    TellAll(room->second, {"invalidParameter"});
    return GiveUp(room);
  }
  const Match& match = room->second.Match;
  if (!match.IsExhibition() && !TryChange(_server.World, [&] { Enroll(room->first, match); })) return GiveUp(room);
  room->second.Is = Fighting;
  room->second.Left = ToGoOn;
  TellAll(room->second, {"battleStart"});
}

// Takes a credit from both players. From now on the match counts.
void Rooms::Enroll(const std::string& id, const Match& match) {
  FollowTime(_server.World);  // a season that has ended since they met is settled without this match
  for (const std::string& code : match.UserCds) {
    const auto player = _server.World.Edit(Accounts, code);
    if (!player) throw std::runtime_error("a player of the match is unknown");
    CallContext context{_server, *player, NoForm};
    if (!BeginMatch(context, {.RoomId = id, .League = match.League, .BattleShipId = match.BattleShipId}))
      throw std::runtime_error("a player of the match has no credit");
  }
}

void Rooms::End(Entry room, Seat& seat, const SocketEvent& event) {
  auto winners = Codes(event);
  const auto& seats = room->second.Seats;
  const bool isValid =
      !winners.empty() && winners.size() <= Rounds && std::ranges::all_of(winners, [&](const std::string& code) {
        return code.empty() || FindBy(seats, &Seat::UserCd, code);
      });
  if (room->second.Is == Ended) return seat.Who->Tell({"battleEnd"});
  if (room->second.Is != Fighting || !isValid || seat.Told) return seat.Who->Tell({"invalidParameter"});
  seat.Told = std::move(winners);
  room->second.Left = ToTellTheEnd;
  if (!seats[0].Told || !seats[1].Told) return;
  if (seats[0].Told != seats[1].Told) {
    Log::Error("the players of {0} do not agree on who has won", room->first);
    return Decide(room);
  }
  TellAll(room->second, {"battleEnd"});
  Settle(room, *seats[0].Told);
}

// A fight goes on as long as both players send commands, even when one of them has told its end. Each step adds a
// little time. A player whose commands come six times too slowly runs out of it.
void Rooms::Watch(Room& room, float seconds) {
  std::size_t steps = std::numeric_limits<std::size_t>::max();
  for (Seat& seat : room.Seats) {
    const Relay::Received told = _relay.ReceivedFrom(seat.Id);
    steps = std::min(steps, told.Commands.size());
    seat.Silence = std::exchange(seat.Datagrams, told.Datagrams) == told.Datagrams ? seat.Silence + seconds : 0;
  }
  const bool areSilent = std::ranges::all_of(room.Seats, [](const Seat& seat) { return seat.Silence > Standstill; });
  const bool isOutage = seconds > Standstill || (areSilent && !FirstSilent(room));
  room.Outage = isOutage ? AfterOutage : std::max(room.Outage - seconds, 0.0f);
  const bool isTold = std::ranges::any_of(room.Seats, [](const Seat& seat) { return seat.Told.has_value(); });
  const float won = float(steps - std::exchange(room.Steps, steps)) * WonByStep;
  room.Left = std::min(room.Left + won, isTold ? ToTellTheEnd : ToGoOn);
}

// The result by the commands that both players have sent. Nothing when these do not reach the end of the fight.
std::optional<Rooms::Winners> Rooms::Fought(const Room& room) {
  std::vector<PvpParticipants> sides = ParticipantsFromRoom(room.Sides);
  if (sides.size() != room.Seats.size()) return std::nullopt;
  std::array<Commands, 2> told;
  std::array<PvpParticipants::Cards, 2> cards;
  for (std::size_t i : {0, 1}) {
    sides[i].Setup();
    cards[i] = sides[i].Chosen(room.Seats[i].Chosen);
    told[i] = _relay.ReceivedFrom(room.Seats[i].Id).Commands;
  }
  const auto rounds = FightAgain({.BattleShipId = room.Match.BattleShipId,
                                  .LeagueType = room.Match.League,
                                  .Player = sides[0],
                                  .Opponent = sides[1],
                                  .PlayerCharacters = cards[0],
                                  .OpponentCharacters = cards[1]},
                                 told);
  if (!rounds) return std::nullopt;
  Winners winners;
  for (const int side : *rounds) winners.push_back(side < 0 ? "" : room.Seats[std::size_t(side)].UserCd);
  return winners;
}

// In a fight a player's machine sends thirty datagrams each second, also when a poor line has broken its connection.
bool Rooms::HasLeft(const Seat& seat) const { return seat.Silence > (seat.Who ? Gone : Patience.load()); }

// The player who has been silent for more than twice as long as the other. Null when both fell silent at about the same
// time.
const Rooms::Seat* Rooms::FirstSilent(const Room& room) {
  const Seat &one = room.Seats[0], &other = room.Seats[1];
  return one.Silence > 2 * other.Silence ? &one : other.Silence > 2 * one.Silence ? &other : nullptr;
}

// The player who fell silent or stopped sending commands. Null when both did, or after an outage.
const Rooms::Seat* Rooms::WhoLeft(const Room& room) {
  if (room.Outage > 0) return nullptr;
  const Seat &one = room.Seats[0], &other = room.Seats[1];
  if (HasLeft(one) || HasLeft(other)) return FirstSilent(room);
  const std::size_t steps = _relay.ReceivedFrom(one.Id).Commands.size(),
                    others = _relay.ReceivedFrom(other.Id).Commands.size();
  return steps == others ? nullptr : steps < others ? &one : &other;
}

// Ends a fight that has stopped, or whose players do not agree. The player who left it has lost. That is no perfect
// win, because the last rounds were not fought.
void Rooms::Decide(Entry entry) {
  const Room& room = entry->second;
  if (auto winners = Fought(room)) {
    TellAll(room, {"battleEnd"});
    return Settle(entry, std::move(*winners));
  }
  const Seat* left = WhoLeft(room);
  const Seat* stays = !left ? nullptr : left == &room.Seats[0] ? &room.Seats[1] : &room.Seats[0];
  for (const Seat& seat : room.Seats) {
    if (seat.Who) seat.Who->Tell({seat.Told ? "battleEnd" : &seat == stays ? "memberDisconnect" : "failedApiRequest"});
  }
  Settle(entry, stays ? Winners{stays->UserCd, stays->UserCd, ""} : Winners());
}

// The match is over. The room stays until both players have left it.
void Rooms::Settle(Entry entry, Winners winners) {
  Room& room = entry->second;
  room.Is = Ended;
  room.Left = 0;
  _relay.Close(entry->first);
  if (!room.Match.IsExhibition()) {
    Record(entry->first, std::move(winners));
    _toCount.emplace_back(entry->first, ToAsk);
  }
  EraseIfEmpty(entry);
}

void Rooms::Record(const std::string& id, Winners winners) {
  _changes.Add([this, id, winners = std::move(winners)] {
    const auto match = _server.World.Edit(Matches, id);
    if (!match) return;
    match->IsOver = true;
    match->Winners = winners;
  });
}

// Counts the match for players who have not asked for the result. They are told when they come back.
void Rooms::Count(const std::string& id) {
  const auto match = _server.World.Read(Matches, id);
  if (match && !match->IsOver) throw std::runtime_error("the result is not stored yet");
  for (const std::string& code : match ? match->UserCds : std::vector<std::string>()) {
    const auto player = _server.World.Edit(Accounts, code);
    if (!player || IsCounted(_server.World, id, code)) continue;
    CallContext context{_server, *player, NoForm};
    EndMatch(context, match->Winners);
    LeagueBookOf(_server.World, code).Missed = match->Winners;
  }
}

// Ends a match before its fight has begun. It costs nothing.
void Rooms::GiveUp(Entry room) {
  TellAll(room->second, {"memberDisconnect"});
  _relay.Close(room->first);
  _changes.Add([this, id = room->first] { _server.World.Remove(Matches, id); });
  _rooms.erase(room);
}

void Rooms::EraseIfEmpty(Entry room) {
  if (std::ranges::all_of(room->second.Seats, [](const Seat& seat) { return !seat.Who; })) _rooms.erase(room);
}

// A fight may go on without the connection. Pass notices when the player has left it.
void Rooms::Leave(const GuestPtr& guest) {
  const Entry entry = RoomOf(guest);
  if (entry == _rooms.end()) return;
  Room& room = entry->second;
  FindBy(room.Seats, &Seat::Who, guest)->Who = nullptr;
  if (room.Is == Joining && room.Match.IsExhibition() && room.Match.UserCds.front() != guest->UserCd) {
    // The player who made the room is still on the way there, and may find another guest.
    _changes.Add([this, id = entry->first, code = guest->UserCd] {
      if (const auto match = _server.World.Edit(Matches, id)) std::erase(match->UserCds, code);
    });
    _rooms.erase(entry);
  } else if (room.Is < Fighting) {
    GiveUp(entry);
  } else if (room.Is == Ended) {
    EraseIfEmpty(entry);
  }
}

void Rooms::Pass(float seconds) {
  std::vector<std::string> due;
  for (auto& [id, room] : _rooms) {
    if (room.Is == Fighting) Watch(room, seconds);
    const auto hasLeft = [this](const Seat& seat) { return HasLeft(seat); };
    const bool isLeft = room.Is == Fighting && std::ranges::any_of(room.Seats, hasLeft);
    const bool isDropped = room.Is == Joining && room.Match.IsExhibition() && !_server.World.Read(Matches, id);
    if (isLeft || isDropped || (room.Left > 0 && (room.Left -= seconds) <= 0)) due.push_back(id);
  }
  for (const std::string& id : due) {
    const Entry room = _rooms.find(id);
    room->second.Is == Fighting ? Decide(room) : GiveUp(room);
  }
  std::erase_if(_toCount, [&](auto& entry) {
    if ((entry.second -= seconds) > 0) return false;
    _changes.Add([this, id = entry.first] { Count(id); });
    return true;
  });
  _changes.Pass(seconds);
}
