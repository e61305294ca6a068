// The server's time. It comes from the server's own App.
#pragma once
#include "game/core/server_timer.h"

inline DateTime Now() { return App::Get<ServerTimer>().GetServerTimeNow(); }
inline std::int64_t UnixTime() { return App::Get<ServerTimer>().GetServerTimeNowUnixTime(); }
// In the format for answers and records.
inline std::string ServerDate() { return FormatDate(Now(), ServerDateFormat); }
// Corrects a date after the clock was set back: it may be at most `most` from now.
inline void Limit(std::string& date, std::chrono::seconds most = {}, std::string_view format = ServerDateFormat) {
  const DateTime last = Now() + most;
  if (ParseDate(date, format) > last) date = FormatDate(last, format);
}
inline int DayNumber(DateTime date) { return int(DayOf(date).time_since_epoch().count()); }
inline int WeekNumber(DateTime date) { return (DayNumber(date) + 3) / 7; }  // weeks begin on Monday
