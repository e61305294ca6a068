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

void Calendar::Begin() {
  _today = DayOf(App::Get<ServerTimer>().GetServerTimeNow());
  RecordChanged();
}
