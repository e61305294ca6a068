// The calls of exhibition matches, for which two players share the number of a room.
#include "engine/device/random.h"
#include "game/pvp/exhibition_calls.h"
#include "server/endpoints.h"
#include "server/game_server.h"
#include "server/online/matches.h"

namespace {

constexpr int FirstNumber = 100000, LastNumber = 999999;

PvpMatchingResponse Tell(const CallContext& context, const std::string& id, const Match& match) {
  const EnvironmentSettings& settings = context.Server.Settings();
  PvpMatchingResponse answer{.DisplayRoomId = match.DisplayRoomId, .RoomId = id};
  answer.ServerHost = Format("{0}:{1}", settings.MatchingServerName, settings.MatchingServerPort);
  return answer;
}

void Clear(World& world, const std::string& id, const Match& match) {
  world.Remove(RoomNumbers, match.DisplayRoomId);
  world.Remove(Matches, id);
}

// Also removes the room that the player made before.
PvpMatchingResponse MakeRoom(CallContext& context) {
  World& world = context.World;
  for (const std::string& number : world.Keys(RoomNumbers)) {
    const std::string id = *world.Read(RoomNumbers, number);
    const auto match = world.Read(Matches, id);
    if (!match) world.Remove(RoomNumbers, number);
    if (match && match->UserCds.front() == context.Player.UserId) Clear(world, id, *match);
  }
  Match match{.UserCds = {context.Player.UserId}};
  do {
    match.DisplayRoomId = std::to_string(RandomInt(FirstNumber, LastNumber));
  } while (world.Read(RoomNumbers, match.DisplayRoomId));
  const std::string id = RandomUuid();
  world.Add(RoomNumbers, match.DisplayRoomId, id);
  world.Add(Matches, id, match);
  return Tell(context, id, match);
}

PvpMatchingResponse EnterRoom(CallContext& context) {
  const std::string number = context.Text("displayRoomId");
  if (number.empty()) return MakeRoom(context);
  const auto id = context.World.Read(RoomNumbers, number);
  const auto match = id ? context.World.Edit(Matches, *id) : nullptr;
  // Both players made a room and typed the other's number. If the other player has already entered this player's room,
  // they meet there.
  const std::string made = context.Text("roomId");
  const auto own = context.World.Read(Matches, made);
  const bool hasGuest = own && own->UserCds.front() == context.Player.UserId && own->UserCds.size() > 1;
  if (hasGuest && (!match || match->UserCds.front() == own->UserCds.back())) return Tell(context, made, *own);
  if (!match) return context.Refuse(Status::PVP_NOT_FOUND_ROOM);
  if (std::ranges::count(match->UserCds, context.Player.UserId) == 0) {
    if (match->UserCds.size() > 1) return context.Refuse(Status::PVP_NOT_FOUND_ROOM);
    match->UserCds.push_back(context.Player.UserId);
  }
  return Tell(context, *id, *match);
}

UserResponse DropRoom(CallContext& context) {
  const std::string id = context.Text("roomId");
  const auto match = context.World.Read(Matches, id);
  if (!match || match->DisplayRoomId.empty()) return {};
  if (match->UserCds.front() == context.Player.UserId)
    Clear(context.World, id, *match);
  else  // the player is a guest there
    std::erase(context.World.Edit(Matches, id)->UserCds, context.Player.UserId);
  return {};
}

// Exhibition matches change nothing.
UserResponse Done(CallContext&) { return {}; }

}  // namespace

void AddExhibitionEndpoints(Endpoints& endpoints) {
  endpoints["pvp/exhibition/getRoom"] = Answers<EnterRoom>();
  endpoints["pvp/deleteRoom"] = Answers<DropRoom>();
  endpoints["pvp/league/cmWatched"] = Answers<Done>();
  endpoints["pvp/league/endExhibition"] = Answers<Done>();
}
