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
// A player who is there in time stays below these.
constexpr float ToJoin = 20, ToChoose = 45, ToLoad = 90, ToGoOn = 35, ToTellTheEnd = 10, ToWatchTheEnd = 10,
                ToAsk = 120;
constexpr float WonByStep = 0.2f;  // seconds
constexpr float Gone = 5;          // seconds without a datagram; a player's machine sends thirty each second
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

}  // namespace

// Matches that went on when the server ended have nobody who could win them. All are counted as ever.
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
  for (const std::string& id : world.Keys(Matches)) {  // those whose result everybody has fetched
    const auto old = world.Read(Matches, id);
    const auto isCounted = [&](const std::string& player) { return LeagueBookOf(world, player).Match.RoomId != id; };
    if (old->IsOver && std::ranges::all_of(old->UserCds, isCounted)) world.Remove(Matches, id);
  }
  const std::string id = RandomUuid();
  _rooms[id] = {.Match = match, .Left = ToJoin};  // perhaps nobody comes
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
  Seat& seat = room->second.Seats[room->second.Seats[0].Who == guest ? 0 : 1];
  if (event.Name == "select") {
    Select(room, seat, event);
  } else if (event.Name == "ready") {
    Ready(room, seat, event);
  } else if (event.Name == "end") {
    End(room, seat, event);
  } else if (event.Name == "action" && event.Bytes && event.Bytes->size() <= MostPingBytes) {
    std::string told = *event.Bytes;
    if (auto ping = DecodePing(told)) {
      _relay.Hear(guest->Id, ping->Data);
      told = Encode(*ping);
    }
    for (const Seat& other : room->second.Seats) {
      if (other.Who && other.Who != guest) other.Who->Tell(WithBytes("actionEnd", told));
    }
  }
}

void Rooms::Join(const GuestPtr& guest, const SocketEvent& event) {
  const auto entrance = event.Arguments.empty() ? std::nullopt : FromJson<Entrance>(event.Arguments[0]);
  const auto match = entrance ? _server.World.Read(Matches, entrance->RoomId) : nullptr;
  if (entrance && !match) return guest->Tell({"memberDisconnect"});  // the other one has already given it up
  const auto player = _server.World.Read(Accounts, guest->UserCd);
  const bool isInvited = match && !match->IsOver && std::ranges::count(match->UserCds, guest->UserCd) > 0;
  if (!isInvited || !player || entrance->UserCd != guest->UserCd || RoomOf(guest) != _rooms.end())
    return guest->Tell({"canNotExecuteCommand"});
  Room& room = _rooms[entrance->RoomId];
  if (room.Is != Joining || FindBy(room.Seats, &Seat::UserCd, guest->UserCd))
    return guest->Tell({"canNotExecuteCommand"});
  room.Match = *match;
  const auto deck = FindBy(player->Decks, &UserDeckModel::DeckId, entrance->DeckId.value_or(0));
  PvpParticipants side = room.IsExhibition()
                             ? ExhibitionSideOf(_server.World, *player)
                             : SideOf(_server.World, *player, deck.get(), match->League, match->BattleShipId);
  side.Id = int(room.Seats.size()) + 1;
  room.Seats.push_back({.Who = guest, .Id = guest->Id, .UserCd = guest->UserCd, .Side = std::move(side)});
  if (!room.IsExhibition()) room.Left = ToJoin;  // somebody who waits for a friend may wait long
  if (room.Seats.size() < 2) return;
  room.Is = Choosing;
  room.Left = ToChoose;
  room.Sides = ToRoomJson({room.Seats[0].Side, room.Seats[1].Side});
  TellAll(room, {"organize", {room.Sides}});
  for (Seat& seat : room.Seats) seat.Side.Setup();  // now it is known who may be chosen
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
  if (seats[0].Rehearsal != seats[1].Rehearsal) {  // one of the games is older than the other
    TellAll(room->second, {"invalidParameter"});
    return GiveUp(room);
  }
  if (!room->second.IsExhibition() && !Enroll(*room)) {
    _server.World.Forget();  // neither has paid
    return GiveUp(room);
  }
  room->second.Is = Fighting;
  room->second.Left = room->second.IsExhibition() ? 0 : ToGoOn;
  TellAll(room->second, {"battleStart"});
}

// From now on it counts, and costs a credit.
bool Rooms::Enroll(const std::pair<const std::string, Room>& room) {
  FollowTime(_server.World);  // what has ended since they met is settled without this match
  const Match& match = room.second.Match;
  return std::ranges::all_of(room.second.Seats, [&](const Seat& seat) {
    const auto player = _server.World.Edit(Accounts, seat.UserCd);
    if (!player) return false;
    CallContext context{_server, *player, NoForm};
    return BeginMatch(context, {.RoomId = room.first, .League = match.League, .BattleShipId = match.BattleShipId});
  });
}

void Rooms::End(Entry room, Seat& seat, const SocketEvent& event) {
  auto winners = Codes(event);
  const auto& seats = room->second.Seats;
  const bool isValid =
      !winners.empty() && winners.size() <= Rounds && std::ranges::all_of(winners, [&](const std::string& code) {
        return code.empty() || FindBy(seats, &Seat::UserCd, code);
      });
  if (room->second.Is == Leaving && seat.Who) {  // the other one is gone
    const auto match = _server.World.Edit(Matches, room->first);
    // A win for being left may be given back: the fight was decided by then.
    if (match && isValid && !seat.Winners && match->Winners == std::vector(Rounds, seat.UserCd))
      match->Winners = std::move(winners);
    return seat.Who->Tell({"battleEnd"});
  }
  if (room->second.Is != Fighting || !isValid || seat.Winners) return seat.Who->Tell({"invalidParameter"});
  seat.Winners = std::move(winners);
  room->second.Left = ToTellTheEnd;
  if (!seats[0].Winners || !seats[1].Winners) return;
  if (*seats[0].Winners == *seats[1].Winners) return Settle(room, *seats[0].Winners);
  Log::Error("the players of {0} do not agree on who has won", room->first);
  Decide(room);
}

// A fight goes on as long as both give commands, whatever one of them tells of its end. Each step wins a little time:
// who goes on six times as slowly as a fight does has left it, and keeps nobody waiting.
void Rooms::Watch(Room& room, float seconds) {
  std::size_t steps = std::numeric_limits<std::size_t>::max();
  for (Seat& seat : room.Seats) {
    const Relay::Received told = _relay.ReceivedFrom(seat.Who->Id);
    steps = std::min(steps, told.Commands.size());
    seat.Silence = std::exchange(seat.Datagrams, told.Datagrams) == told.Datagrams ? seat.Silence + seconds : 0;
  }
  const bool isTold = std::ranges::any_of(room.Seats, [](const Seat& seat) { return seat.Winners.has_value(); });
  const float won = float(steps - std::exchange(room.Steps, steps)) * WonByStep;
  room.Left = std::min(room.Left + won, isTold ? ToTellTheEnd : ToGoOn);
}

// Who has won the rounds by the commands that both have given; nothing when these do not reach the end.
std::optional<std::vector<std::string>> Rooms::Fought(const Room& room) {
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
  std::vector<std::string> winners;
  for (const int side : *rounds) winners.push_back(side < 0 ? "" : room.Seats[std::size_t(side)].UserCd);
  return winners;
}

// Somebody who is heard no more, or who lets the other wait for commands. Null when it may be the line's fault.
const Rooms::Seat* Rooms::WhoLeft(const Room& room) {
  const Seat &one = room.Seats[0], &other = room.Seats[1];
  if (std::abs(one.Silence - other.Silence) > Gone) return one.Silence > other.Silence ? &one : &other;
  const std::size_t steps = _relay.ReceivedFrom(one.Id).Commands.size(),
                    others = _relay.ReceivedFrom(other.Id).Commands.size();
  return one.Silence > Gone || steps == others ? nullptr : steps < others ? &one : &other;
}

// The two do not agree, or the fight stands still.
void Rooms::Decide(Entry entry) {
  const Room& room = entry->second;
  if (auto winners = Fought(room)) return Settle(entry, std::move(*winners));
  const Seat* left = WhoLeft(room);
  if (!left) return Settle(entry, {});
  const GuestPtr gone = left->Who;
  Leave(gone);
  gone->To.Close();  // perhaps that machine only slept: it need not wait for the other one
}

// The match is over. The room stays until both have gone.
void Rooms::Settle(Entry room, std::vector<std::string> winners) {
  room->second.Is = Leaving;
  room->second.Left = 0;
  _relay.Close(room->first);
  if (const auto match = _server.World.Edit(Matches, room->first)) {
    match->IsOver = true;
    match->Winners = std::move(winners);
  }
  _toCount.emplace_back(room->first, ToAsk);
  TellAll(room->second, {"battleEnd"});
}

// It counts also for those who are away. They are told when they come back.
void Rooms::Count(const std::string& room) {
  const auto match = _server.World.Read(Matches, room);
  for (const std::string& id : match ? match->UserCds : std::vector<std::string>()) {
    const auto player = _server.World.Edit(Accounts, id);
    if (!player || LeagueBookOf(_server.World, id).Match.RoomId != room) continue;
    CallContext context{_server, *player, NoForm};
    EndMatch(context, match->Winners);
    LeagueBookOf(_server.World, id).Missed = match->Winners;
  }
}

// Before the fight has begun nothing is lost but the match.
void Rooms::GiveUp(Entry room) {
  TellAll(room->second, {"memberDisconnect"});
  _relay.Close(room->first);
  _server.World.Remove(Matches, room->first);
  _rooms.erase(room);
}

void Rooms::Leave(const GuestPtr& guest) {
  const Entry entry = RoomOf(guest);
  if (entry == _rooms.end()) return;
  Room& room = entry->second;
  FindBy(room.Seats, &Seat::Who, guest)->Who = nullptr;
  if (room.Is == Joining && room.IsExhibition() && room.Match.UserCds.front() != guest->UserCd) {
    // Whoever made the room is still on the way there, and may find another guest.
    if (const auto match = _server.World.Edit(Matches, entry->first)) std::erase(match->UserCds, guest->UserCd);
    _rooms.erase(entry);
    return;
  }
  if (room.Is < Fighting) return GiveUp(entry);
  const auto stays = std::ranges::find_if(room.Seats, [](const Seat& seat) { return seat.Who != nullptr; });
  if (stays == room.Seats.end()) {
    if (room.Is == Fighting) _relay.Close(entry->first);
    _rooms.erase(entry);
  } else if (room.Is == Fighting && room.IsExhibition()) {
    room.Left = ToWatchTheEnd;  // nobody tells of the end of these; the other may still be looking at it
  } else if (room.Is == Fighting) {
    const auto told = stays->Winners.value_or(std::vector(Rounds, stays->UserCd));
    const auto match = _server.World.Edit(Matches, entry->first);
    if (match) match->IsOver = true, match->Winners = Fought(room).value_or(told);
    _relay.Close(entry->first);
    room.Is = Leaving;
    room.Left = 0;
    _toCount.emplace_back(entry->first, ToAsk);
    stays->Who->Tell({stays->Winners ? "battleEnd" : "memberDisconnect"});
  }
}

void Rooms::Pass(float seconds) {
  std::vector<std::string> late;
  for (auto& [id, room] : _rooms) {
    if (room.Is == Fighting && !room.IsExhibition()) Watch(room, seconds);
    const bool isDropped = room.Is == Joining && room.IsExhibition() && !_server.World.Read(Matches, id);
    if (isDropped || (room.Left > 0 && (room.Left -= seconds) <= 0)) late.push_back(id);
  }
  for (const std::string& id : late) {
    const Entry room = _rooms.find(id);
    if (room->second.Is < Fighting || room->second.IsExhibition())
      GiveUp(room);
    else
      Decide(room);
  }
  std::erase_if(_toCount, [&](auto& entry) {
    if ((entry.second -= seconds) > 0) return false;
    Count(entry.first);
    return true;
  });
}
