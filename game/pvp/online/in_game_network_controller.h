// The line between the two players of a fight: once the relay knows both, every step's commands go to and fro, and at
// the end both leave together.
#pragma once
#include "engine/net/udp.h"
#include "engine/scene/node.h"
#include "game/pvp/online/lockstep.h"
#include "game/pvp/online/room.h"

class InGameNetworkController : public Node {
 public:
  void Open(std::shared_ptr<Room> room);
  Task<> WaitForConnection();  // until the relay knows both players

  // To be called every 1/30 s: both players' commands for the next step, in the room's order, or nothing while the
  // other's are missing. `ask` gives the player's own one.
  std::optional<std::array<GestureData, 2>> UpdateSync(bool isPlaying, const std::function<CmdType()>& ask);
  bool Hurries() const { return _lockstep.Hurries(); }  // another call may follow at once

  // The battle is decided here. It is over when the other knows, too, or is heard no more.
  void SuspendSync() { _lockstep.Suspend(); }
  bool IsOver() const { return _lockstep.IsSettled() || Silence() > SilentSeconds; }
  double Silence() const { return _udp->Silence(); }  // seconds since the other was heard

  Value<double> PingMs;  // the way to the other and back, in milliseconds

 private:
  static constexpr double SilentSeconds = 4;
  void OnAction(const std::string& data);

  std::shared_ptr<Room> _room;
  std::unique_ptr<UDPClient> _udp;
  Lockstep _lockstep{0};
  int _counter = 0;
  double _pingedAt = 0;
};
