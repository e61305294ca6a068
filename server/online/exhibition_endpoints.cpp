// Exhibition matches: rooms that players tell each other of, and the end of such a fight.
#include "engine/base/random.h"
#include "game/pvp/exhibition/exhibition_calls.h"
#include "server/endpoints.h"
#include "server/online/matches.h"

namespace {

constexpr int FirstNumber = 100000, LastNumber = 999999;

PvpMatchingResponse Tell(const Visit& visit, const std::string& id, const Match& match) {
  const EnvironmentSettings& settings = visit.Server.Settings();
  PvpMatchingResponse answer{.DisplayRoomId = match.DisplayRoomId, .RoomId = id};
  answer.ServerHost = Format("{0}:{1}", settings.MatchingServerName, settings.MatchingServerPort);
  return answer;
}

void Clear(World& world, const std::string& id, const Match& match) {
  world.Remove(RoomNumbers, match.DisplayRoomId);
  world.Remove(Matches, id);
}

// A player has one room of its own at a time.
PvpMatchingResponse MakeRoom(Visit& visit) {
  World& world = visit.Server.World;
  for (const std::string& number : world.Keys(RoomNumbers)) {
    const std::string id = *world.Read(RoomNumbers, number);
    const auto match = world.Read(Matches, id);
    if (!match) world.Remove(RoomNumbers, number);
    if (match && match->UserCds.front() == visit.Player.UserId) Clear(world, id, *match);
  }
  Match match{.UserCds = {visit.Player.UserId}};
  do {
    match.DisplayRoomId = std::to_string(RandomInt(FirstNumber, LastNumber));
  } while (world.Read(RoomNumbers, match.DisplayRoomId));
  const std::string id = RandomUuid();
  world.Add(RoomNumbers, match.DisplayRoomId, id);
  world.Add(Matches, id, match);
  return Tell(visit, id, match);
}

PvpMatchingResponse EnterRoom(Visit& visit) {
  const std::string number = visit.Text("displayRoomId");
  if (number.empty()) return MakeRoom(visit);
  const auto id = visit.Server.World.Read(RoomNumbers, number);
  const auto match = id ? visit.Server.World.Edit(Matches, *id) : nullptr;
  // Two who have both made a room and told each other its number: the other one comes to the player's, or has given up
  // the own one and waits there already.
  const std::string made = visit.Text("roomId");
  const auto own = visit.Server.World.Read(Matches, made);
  const bool hasGuest = own && own->UserCds.front() == visit.Player.UserId && own->UserCds.size() > 1;
  if (hasGuest && (!match || match->UserCds.front() == own->UserCds.back())) return Tell(visit, made, *own);
  if (!match) return visit.Refuse<PvpMatchingResponse>(Status::PVP_NOT_FOUND_ROOM);
  if (std::ranges::count(match->UserCds, visit.Player.UserId) == 0) {
    if (match->UserCds.size() > 1) return visit.Refuse<PvpMatchingResponse>(Status::PVP_NOT_FOUND_ROOM);
    match->UserCds.push_back(visit.Player.UserId);
  }
  return Tell(visit, *id, *match);
}

UserResponse DropRoom(Visit& visit) {
  const std::string id = visit.Text("roomId");
  const auto match = visit.Server.World.Read(Matches, id);
  if (!match || match->DisplayRoomId.empty()) return {};
  if (match->UserCds.front() == visit.Player.UserId)
    Clear(visit.Server.World, id, *match);
  else  // a guest has thought better of it
    std::erase(visit.Server.World.Edit(Matches, id)->UserCds, visit.Player.UserId);
  return {};
}

// Nothing is at stake in them.
UserResponse Done(Visit&) { return {}; }

}  // namespace

void AddExhibitionEndpoints(Endpoints& endpoints) {
  endpoints["pvp/exhibition/getRoom"] = Answers<EnterRoom>();
  endpoints["pvp/deleteRoom"] = Answers<DropRoom>();
  endpoints["pvp/league/cmWatched"] = Answers<Done>();
  endpoints["pvp/league/endExhibition"] = Answers<Done>();
}
