#include "game/battle/show/modes/in_game_network_controller.h"

#include "engine/scene/app.h"

namespace {
constexpr std::size_t ReadySize = 13;  // of the relay's "load complete"
constexpr float HelloSeconds = 0.2f;
constexpr int PingTurns = 30;
constexpr double LongestFrame = 1;  // seconds; a longer one shows that the machine stood still
}  // namespace

void InGameNetworkController::Open(std::shared_ptr<Room> room) {
  _room = std::move(room);
  _lockstep = Lockstep(_room->PlayerId);
  _udp = ConnectUdp(_room->Host, _room->UdpPort);
  _room->ActionEnd.Listen(this, [this](const std::string& data) { OnAction(data); });
}

void InGameNetworkController::Frame(float) {
  const double silence = _udp->Silence(), before = std::exchange(_silenceOfLine, silence);
  _silence = silence < before ? silence : _silence + std::min(silence - before, LongestFrame);
}

Task<> InGameNetworkController::WaitForConnection() {
  _silence = 0;
  _isGreeting = true;
  while (_isGreeting) {
    _udp->Send(Encode(InputData{.SocketId = _room->SocketId}));
    co_await Seconds(HelloSeconds);
    while (const auto datagram = _udp->Receive()) _isGreeting &= datagram->size() != ReadySize;
  }
}

std::optional<std::array<GestureData, 2>> InGameNetworkController::UpdateSync(bool isPlaying,
                                                                              const std::function<CmdType()>& ask) {
  if (IsOver()) return std::nullopt;  // for the room, a player who still sends still fights
  while (const auto datagram = _udp->Receive()) {
    if (const auto input = DecodeInput(*datagram)) _lockstep.Hear(*input);
  }
  if (_lockstep.HasRoom()) _lockstep.Give(ask(), isPlaying);
  InputData datagram = _lockstep.Outgoing();
  datagram.SocketId = _room->SocketId;
  _udp->Send(Encode(datagram));
  if (++_counter % PingTurns == 0) {
    _pingedAt = App::Current().Now();
    _room->Action(Encode(_lockstep.Ping()));
  }
  return _lockstep.Take();
}

void InGameNetworkController::SuspendSync() {
  if (_decidedAt == 0) _decidedAt = App::Current().Now();
  _lockstep.Suspend();
}

bool InGameNetworkController::IsOver() const {
  const bool isLate = _silence > SilentSeconds || App::Current().Now() - _decidedAt > PartingSeconds;
  return _lockstep.IsSettled() || (_decidedAt > 0 && isLate);
}

void InGameNetworkController::OnAction(const std::string& data) {
  const std::optional<PingPong> ping = DecodePing(data);
  if (!ping) return;
  if (ping->Flag != PingPong::Ping) {
    PingMs = (App::Current().Now() - _pingedAt) * 1000;
    return;
  }
  _lockstep.Hear(*ping);
  _room->Action(Encode(PingPong{.Flag = PingPong::Pong}));
}
