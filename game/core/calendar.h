// Follows the server's clock while the game is open. Screens update at each new minute, and on each new day the
// player's data are loaded again.
#pragma once
#include <utility>

#include "game/core/server_timer.h"

class Calendar : public Manager {
 public:
  Calendar() { Reset(); }
  std::chrono::local_days Today() const { return _today; }  // the day to which the player's data belong
  bool IsOver() const { return !App::Get<ServerTimer>().IsToday(DateTime(_today)); }
  int Hour() const;  // a number that rises at each full hour, when some limits begin anew
  void Note();       // call it when the player's record has arrived: notes its day
  void Begin();      // call it when all other data have arrived: Today() is the noted day
  void Reset() override;

 private:
  std::chrono::local_days _noted{}, _today{};
};

// The day whose data a screen shows.
class ShownDay {
 public:
  // True once after each new day has begun.
  bool IsOver() {
    const auto before = std::exchange(_day, App::Get<Calendar>().Today());
    return before != _day;
  }

 private:
  std::chrono::local_days _day = App::Get<Calendar>().Today();
};
