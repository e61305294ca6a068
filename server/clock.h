// The time by which this world lives: that of its server's own App.
#pragma once
#include "game/core/server_timer.h"

inline DateTime Now() { return App::Get<ServerTimer>().GetServerTimeNow(); }
inline std::string ServerDate() { return FormatDate(Now(), ServerDateFormat); }  // as it is sent and kept
inline int DayNumber(DateTime date) { return int(DayOf(date).time_since_epoch().count()); }
