#include "game/core/term.h"

#include "game/core/server_timer.h"

using enum TimeEnums::Term;

bool IsInTerm(TimeEnums::Term term, std::string_view text) {
  const auto& timer = App::Get<ServerTimer>();
  const DateTime date = timer.Parse(text);
  switch (term) {
    case Hour:
      return timer.IsSameHour(date);
    case HalfDay:
      return !timer.IsOverHalfDay(date);
    case Day:
      return timer.IsToday(date);
    case Week:
      return timer.IsSameWeek(date);
    case Month:
      return timer.IsSameMonth(date);
    default:
      return true;
  }
}
