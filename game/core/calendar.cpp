#include "game/core/calendar.h"

void Calendar::Reset() {
  const auto minute = [] {
    return std::chrono::floor<std::chrono::minutes>(App::Get<ServerTimer>().GetServerTimeNow());
  };
  Every(1, [this, minute, last = minute()]() mutable {
    if (std::exchange(last, minute()) != last) Minute.Raise();
  });
}

void Calendar::Begin() {
  _today = DayOf(App::Get<ServerTimer>().GetServerTimeNow());
  Day.Raise();
}
