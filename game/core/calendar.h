// Days and minutes as they begin by the server's clock, while the game is open. What counts down, opens or closes by
// the clock listens to Minute. What is new each day comes from the server first, and then Day is told.
#pragma once
#include "engine/base/signal.h"
#include "game/core/server_timer.h"

class Calendar : public Manager {
 public:
  Calendar() { Reset(); }
  Signal<> Minute;
  Signal<> Day;

  std::chrono::local_days Today() const { return _today; }  // to which the player's data belong
  bool IsOver() const { return !App::Get<ServerTimer>().IsToday(DateTime(_today)); }
  void Begin();  // the player's data are those of the day that it is
  void Reset() override;

 private:
  std::chrono::local_days _today{};
};
