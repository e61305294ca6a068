#include "game/pvp/online/rt_socket.h"

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/player/user_manager.h"
#include "game/pvp/online/matching_socket.h"

namespace {

struct Entrance {
  RECORD((std::string, RoomId, "roomId"), (std::string, UserCd, "userCd"), (int, DeckId, "deckId"))
};
struct EntranceWithoutDeck {
  RECORD((std::string, RoomId, "roomId"), (std::string, UserCd, "userCd"))
};
struct Readiness {
  RECORD((std::string, RoomId, "roomId"), (std::string, Rehearsal, "rehearsal"))
};

std::string Url(const PvpMatchingResponse& room) { return "http://" + room.ServerHost; }
std::string ListOf(const std::vector<std::string>& codes) {
  return ToJson(ToJson(codes));
}  // a list as JSON inside a text

}  // namespace

RTSocket::RTSocket(const PvpMatchingResponse& room, std::optional<int> deckId)
    : _socket(Url(room), SignedFor(Url(room))), _deckId(deckId) {
  RoomId = room.RoomId;
  Host = room.ServerHost.substr(0, room.ServerHost.find(':'));
  PlayerUserCd = App::Get<UserManager>().GetUser().UserId();
  _socket.OnConnected = [this] { Join(); };
  _socket.OnDisconnected = [this] { Lose(Loss::Line); };
  _socket.OnError = [this](const std::string& event) {
    Log::Error("the room refuses: {0}", event);
    Lose(State.Get() == RTState::Loading ? Loss::Version : Loss::Line);
  };
  _socket.RegisterEvent("organize", [this](const SocketEvent& event) { Organize(event); });
  _socket.RegisterEvent("selected", [this](const SocketEvent& event) {
    const auto text = event.Text(0);
    const auto chosen = text ? FromJson<std::vector<std::string>>(*text) : std::nullopt;
    if (!chosen || State.Get() != RTState::Joined) return;
    OpponentChoice = *chosen;
    State = RTState::Selected;
  });
  _socket.RegisterEvent("load", [this](const SocketEvent& event) { Load(event); });
  _socket.RegisterEvent("battleStart", [this](const SocketEvent&) {
    if (State.Get() == RTState::Loading) State = RTState::BattleStarted;
  });
  _socket.RegisterEvent("actionEnd", [this](const SocketEvent& event) {
    if (event.Bytes) ActionEnd.Raise(*event.Bytes);
  });
  _socket.RegisterEvent("battleEnd", [this](const SocketEvent&) {
    _socket.Close();
    if (State.Get() == RTState::BattleStarted) State = RTState::BattleEnded;
  });
  _socket.RegisterEvent("memberDisconnect", [this](const SocketEvent&) { Lose(Loss::Opponent); });
  _socket.Connect();
}

void RTSocket::Join() {
  _socket.Send({"join",
                {_deckId ? ToJson(Entrance{RoomId, PlayerUserCd, *_deckId})
                         : ToJson(EntranceWithoutDeck{RoomId, PlayerUserCd})}});
  State = RTState::Connected;
}

void RTSocket::Organize(const SocketEvent& event) {
  const auto sides =
      event.Arguments.empty() ? std::vector<PvpParticipants>() : ParticipantsFromRoom(event.Arguments[0]);
  const auto isSelf = [this](const PvpParticipants& side) { return side.UserCd == PlayerUserCd; };
  const auto self = std::ranges::find_if(sides, isSelf), other = std::ranges::find_if_not(sides, isSelf);
  if (self == sides.end() || other == sides.end() || State.Get() != RTState::Connected) return;
  Player = *self;
  Opponent = *other;
  PlayerId = self->Id - 1;
  OpponentUserCd = other->UserCd;
  SocketId = _socket.SocketId();
  State = RTState::Joined;
}

void RTSocket::Load(const SocketEvent& event) {
  int number = 0;
  const bool isNumber = ReadNumber(event.Text(0).value_or(""), number);
  if (!isNumber || number < 0 || number > 0xFFFF || State.Get() != RTState::Selected) return;
  UdpPort = number;
  State = RTState::Loading;
}

void RTSocket::Lose(Loss whom) {
  if (Lost.Get() == Loss::None && State.Get() != RTState::BattleEnded) Lost = whom;
}

void RTSocket::Select(const std::vector<std::string>& characterCds) {
  _socket.Send({"select", {ListOf(characterCds)}});
}
void RTSocket::Ready() { _socket.Send({"ready", {ToJson(Readiness{RoomId, Rehearsal})}}); }
void RTSocket::Action(std::string ping) { _socket.Send(WithBytes("action", std::move(ping))); }
void RTSocket::End(const std::vector<std::string>& winners) { _socket.Send({"end", {ListOf(winners)}}); }
