#include "game/core/calendar.h"

#include "game/core/record_changes.h"

namespace {
// One second late. Answers contain whole seconds, so an answer of the first second sets the clock back to the instant
// at which something begins, and that instant does not count yet (IsWithinDuration).
template <class Unit>
int NumberOfNow() {
  const DateTime before = App::Get<ServerTimer>().GetServerTimeNow() - std::chrono::seconds(1);
  return int(std::chrono::floor<Unit>(before).time_since_epoch().count());
}
}  // namespace

void Calendar::Reset() {
  Every(1, [last = NumberOfNow<std::chrono::minutes>()]() mutable {
    const int now = NumberOfNow<std::chrono::minutes>();
    if (std::exchange(last, now) != now) RecordChanged();
  });
}

int Calendar::Hour() const { return NumberOfNow<std::chrono::hours>(); }

void Calendar::Note() { _noted = DayOf(App::Get<ServerTimer>().GetServerTimeNow()); }

void Calendar::Begin() {
  _today = _noted;
  RecordChanged();
}
