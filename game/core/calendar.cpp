#include "game/core/calendar.h"

#include "game/core/record_changes.h"

void Calendar::Reset() {
  const auto minute = [] {
    return std::chrono::floor<std::chrono::minutes>(App::Get<ServerTimer>().GetServerTimeNow());
  };
  Every(1, [minute, last = minute()]() mutable {
    if (std::exchange(last, minute()) != last) RecordChanged();
  });
}

int Calendar::Hour() const {
  return int(
      std::chrono::floor<std::chrono::hours>(App::Get<ServerTimer>().GetServerTimeNow()).time_since_epoch().count());
}

void Calendar::Note() { _noted = DayOf(App::Get<ServerTimer>().GetServerTimeNow()); }

void Calendar::Begin() {
  _today = _noted;
  RecordChanged();
}
