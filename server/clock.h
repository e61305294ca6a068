// The time by which this world lives: that of its server's own App.
#pragma once
#include "game/core/server_timer.h"

inline DateTime Now() { return App::Get<ServerTimer>().GetServerTimeNow(); }
inline std::string ServerDate() { return FormatDate(Now(), ServerDateFormat); }  // as it is sent and kept
// After the clock was ahead: what was noted lies behind, and what was set as an end is at most so far away.
inline void Limit(std::string& date, std::chrono::seconds most = {}, std::string_view format = ServerDateFormat) {
  const DateTime last = Now() + most;
  if (ParseDate(date, format) > last) date = FormatDate(last, format);
}
inline int DayNumber(DateTime date) { return int(DayOf(date).time_since_epoch().count()); }
inline int WeekNumber(DateTime date) { return (DayNumber(date) + 3) / 7; }  // from Monday to Sunday
