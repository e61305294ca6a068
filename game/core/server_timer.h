// The server's clock: the last time that it sent, in Japan time, and what has passed since. Every rule of the game uses
// it.
#pragma once
#include "engine/base/date.h"
#include "engine/scene/app.h"
#include "game/enums/time_enums.h"

inline constexpr std::string_view ServerDateFormat = "yyyyMMddHHmmss";

class ServerTimer {
 public:
  ServerTimer();
  void SetServerTime(std::string_view text);  // as the server sends it; empty: the device's time
  void MoveOn(double seconds) { _base += Span(std::int64_t(seconds * 1000)); }
  DateTime GetServerTimeNow() const;
  std::int64_t GetServerTimeNowUnixTime() const;  // for signatures
  std::string ToString(std::string_view format = ServerDateFormat) const {
    return FormatDate(GetServerTimeNow(), format);
  }
  TimeEnums::DOW GetServerTimeDayOfWeek() const;

  // Windows of full dates, ends included; an empty end is open.
  bool IsValidityDateTime(std::string_view from, std::string_view to) const;
  bool IsValidityTime(std::string_view from, std::string_view to) const;  // "HHmmss", today
  bool IsValidityDayOfWeek(int weekType) const;                           // Sunday 0 to Saturday 6; 9 is every day
  bool IsBeforeCurrentDate(std::string_view date, std::string_view format) const;
  bool IsAfterCurrentHour(std::string_view time) const;  // now is before this time
  bool IsToday(DateTime date) const;
  bool IsSameHour(DateTime date) const;
  bool IsOverHalfDay(DateTime date) const;  // noon or midnight has passed since
  bool IsSameWeek(DateTime date) const;     // weeks begin on Sunday
  bool IsSameMonth(DateTime date) const;

  Span GetRestTime(std::string_view to) const;  // zero when it has passed
  Span GetRestNextLineTime() const;             // until midnight
  Span GetRestNextMonthLineTime() const;
  int GetRemainderSec(std::string_view time) const;  // until "HHmmss" today
  int GetRemainderMin(std::string_view date) const;
  int GetElapsedTime(std::string_view date) const;          // seconds, negative when it lies ahead
  int GetBetweenSecond(DateTime start, int seconds) const;  // what is left of a span that runs now, else 0
  DateTime ConvertHHmmssToDateTime(std::string_view time) const;
  DateTime Parse(std::string_view text) const;  // now, and a line in the log, when it is no date

  std::string GetRemainderString(std::string_view to, bool isDate = true) const;        // "あと3日"
  std::string GetNextRemainderString(std::string_view from, bool isDate = true) const;  // "開始まで3日"
  std::string GetRestNextLineTimeString() const;
  std::string GetTimeSpanString(DateTime since) const;  // "3日前"

 private:
  DateTime _base;
  double _since = 0;
};

// Remaining time as texts.
std::string GetRemainTime(int seconds);                    // 25:01:01
std::string GetCountDownReaminderTime(int seconds);        // 残り：1時間02分05秒
std::string GetLimitTime(int seconds);                     // あと3日
std::string GetStringDateAndTimeFromMinutes(int minutes);  // 1:30:00, without the whole days
