// Exchanges the commands of a fight between the two players, through the server's relay. At the end both sides agree to
// stop.
#pragma once
#include "engine/net/udp.h"
#include "engine/scene/node.h"
#include "game/pvp/online/lockstep.h"
#include "game/pvp/online/room.h"

class InGameNetworkController : public Node {
 public:
  void Open(std::shared_ptr<Room> room);
  Task<> WaitForConnection();  // until the relay knows both players
  // True while WaitForConnection has heard nothing for so long. The relay answers at once, so the network lets no
  // datagrams through.
  bool IsBlocked(double seconds) const { return _isGreeting && _silence > seconds; }

  // Call it every 1/30 s. Returns both players' commands for the next step, in the room's order, or nothing while the
  // other player's are missing. `ask` returns this player's command.
  std::optional<std::array<GestureData, 2>> UpdateSync(bool isPlaying, const std::function<CmdType()>& ask);
  bool Hurries() const { return _lockstep.Hurries(); }  // another call may follow at once

  // Call it when the battle is decided here. It is over when the other side has decided it, too, is silent, or has had
  // enough time.
  void SuspendSync();
  bool IsOver() const;
  // Seconds without a datagram. Time in which this machine itself stood still does not count.
  double Silence() const { return _silence; }

  Value<double> PingMs;  // the time to the other player and back, in milliseconds

 protected:
  void Frame(float seconds) override;

 private:
  static constexpr double SilentSeconds = 4, PartingSeconds = 15;
  void OnAction(const std::string& data);

  std::shared_ptr<Room> _room;
  std::unique_ptr<UDPClient> _udp;
  Lockstep _lockstep{0};
  int _counter = 0;
  double _pingedAt = 0, _decidedAt = 0;
  double _silence = 0, _silenceOfLine = 0;  // without and with such time
  bool _isGreeting = false;
};
