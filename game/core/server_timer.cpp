#include "game/core/server_timer.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"

using namespace std::chrono;

namespace {

constexpr hours JapanTime{9};

double Now() { return App::Current().Now(); }

// The first unit of which the span has at least one; the last text when it has none.
struct Unit {
  int Seconds;
  const char* Text;
};
std::string Largest(Span span, std::initializer_list<Unit> units) {
  const auto seconds = duration_cast<std::chrono::seconds>(span).count();
  const auto fits = std::ranges::find_if(units, [&](const Unit& unit) { return seconds >= unit.Seconds; });
  const Unit& unit = fits == units.end() ? *(units.end() - 1) : *fits;
  return Format(unit.Text, seconds / unit.Seconds);
}

constexpr int Second = 1, Minute = 60, Hour = 3600, Day = 86400;

}  // namespace

ServerTimer::ServerTimer() { SetServerTime(""); }

void ServerTimer::SetServerTime(std::string_view text) {
  const auto sent = ParseDate(text, ServerDateFormat);
  if (!sent && !text.empty()) Log::Error("The server sent no date but {0}.", text);
  _base = sent.value_or(DateTime(duration_cast<Span>(system_clock::now().time_since_epoch()) + JapanTime));
  _since = Now();
}

DateTime ServerTimer::GetServerTimeNow() const { return _base + Span(std::int64_t((Now() - _since) * 1000)); }

std::int64_t ServerTimer::GetServerTimeNowUnixTime() const {
  return round<seconds>(GetServerTimeNow().time_since_epoch() - JapanTime).count();
}

TimeEnums::DOW ServerTimer::GetServerTimeDayOfWeek() const { return TimeEnums::DOW(WeekdayOf(GetServerTimeNow()) + 1); }

DateTime ServerTimer::Parse(std::string_view text) const {
  if (const auto date = ParseDate(text, ServerDateFormat)) return *date;
  if (const auto date = ParseDate(text, "yyyyMMddHHmm")) return *date;
  Log::Error("\"{0}\" is no date of the server.", text);
  return GetServerTimeNow();
}

DateTime ServerTimer::ConvertHHmmssToDateTime(std::string_view time) const {
  return Parse(ToString("yyyyMMdd") + std::string(time));
}

bool ServerTimer::IsValidityDateTime(std::string_view from, std::string_view to) const {
  const DateTime now = GetServerTimeNow();
  return (from.empty() || Parse(from) <= now) && (to.empty() || now <= Parse(to));
}

bool ServerTimer::IsValidityTime(std::string_view from, std::string_view to) const {
  const DateTime now = GetServerTimeNow();
  return (from.empty() || ConvertHHmmssToDateTime(from) <= now) && (to.empty() || now <= ConvertHHmmssToDateTime(to));
}

bool ServerTimer::IsValidityDayOfWeek(int weekType) const {
  return weekType == 9 || weekType == WeekdayOf(GetServerTimeNow());
}

bool ServerTimer::IsBeforeCurrentDate(std::string_view date, std::string_view format) const {
  const auto parsed = ParseDate(date, format);
  return parsed && DayOf(*parsed) < DayOf(GetServerTimeNow());
}

bool ServerTimer::IsAfterCurrentHour(std::string_view time) const {
  return GetServerTimeNow() < ConvertHHmmssToDateTime(time);
}
bool ServerTimer::IsToday(DateTime date) const { return DayOf(date) == DayOf(GetServerTimeNow()); }
bool ServerTimer::IsSameHour(DateTime date) const { return floor<hours>(date) == floor<hours>(GetServerTimeNow()); }

bool ServerTimer::IsOverHalfDay(DateTime date) const {
  const DateTime now = GetServerTimeNow();
  return !IsToday(date) || (date - DayOf(date) < hours(12) && now - DayOf(now) >= hours(12));
}

bool ServerTimer::IsSameWeek(DateTime date) const {
  const auto sunday = [](DateTime day) { return DayOf(day) - days(WeekdayOf(day)); };
  return sunday(date) == sunday(GetServerTimeNow());
}

bool ServerTimer::IsSameMonth(DateTime date) const {
  const year_month_day a(DayOf(date)), b(DayOf(GetServerTimeNow()));
  return a.year() == b.year() && a.month() == b.month();
}

Span ServerTimer::GetRestTime(std::string_view to) const { return std::max(Span(0), Parse(to) - GetServerTimeNow()); }
Span ServerTimer::GetRestNextLineTime() const { return DayOf(GetServerTimeNow()) + days(1) - GetServerTimeNow(); }

Span ServerTimer::GetRestNextMonthLineTime() const {
  const year_month_day today(DayOf(GetServerTimeNow()));
  return local_days((today.year() / today.month() + months(1)) / day(1)) - GetServerTimeNow();
}

int ServerTimer::GetRemainderSec(std::string_view time) const {
  return std::max(0, int(duration_cast<seconds>(ConvertHHmmssToDateTime(time) - GetServerTimeNow()).count()));
}

int ServerTimer::GetRemainderMin(std::string_view date) const {
  return int(duration_cast<minutes>(GetRestTime(date)).count());
}

int ServerTimer::GetElapsedTime(std::string_view date) const {
  return int(duration_cast<seconds>(GetServerTimeNow() - Parse(date)).count());
}

int ServerTimer::GetBetweenSecond(DateTime start, int length) const {
  const DateTime now = GetServerTimeNow(), end = start + seconds(length);
  return now <= start || now >= end ? 0 : int(duration_cast<seconds>(end - now).count());
}

std::string ServerTimer::GetRemainderString(std::string_view to, bool isDate) const {
  if (to.empty()) return "";
  const Span left = (isDate ? Parse(to) : ConvertHHmmssToDateTime(to)) - GetServerTimeNow();
  return left < Span(0) ? "" : Largest(left, {{Day, "あと{0}日"}, {Hour, "あと{0}時間"}, {Minute, "あと{0}分"}});
}

std::string ServerTimer::GetNextRemainderString(std::string_view from, bool isDate) const {
  if (from.empty()) return "";
  const Span left = (isDate ? Parse(from) : ConvertHHmmssToDateTime(from)) - GetServerTimeNow();
  if (left < Span(0)) return "";
  return Largest(
      left, {{Day, "開始まで{0}日"}, {Hour, "開始まで{0}時間"}, {Minute, "開始まで{0}分"}, {Second, "開始まで{0}秒"}});
}

std::string ServerTimer::GetRestNextLineTimeString() const {
  return Largest(GetRestNextLineTime(), {{Hour, "あと{0}時間"}, {Minute, "あと{0}分"}});
}

std::string ServerTimer::GetTimeSpanString(DateTime since) const {
  const Span past = GetServerTimeNow() - since;
  return past < Span(0) ? "" : Largest(past, {{Day, "{0}日前"}, {Hour, "{0}時間前"}, {Minute, "{0}分前"}});
}

std::string GetRemainTime(int left) {
  left = std::max(left, 0);
  return Format("{0}:{1:00}:{2:00}", left / Hour, left / Minute % 60, left % 60);
}

std::string GetCountDownReaminderTime(int left) {
  left = std::max(left, 0);
  if (left >= Hour) return Format("残り：{0}時間{1:00}分{2:00}秒", left / Hour, left / Minute % 60, left % 60);
  return left >= Minute ? Format("残り：{0}分{1:00}秒", left / Minute, left % 60) : Format("残り：{0}秒", left);
}

std::string GetLimitTime(int left) {
  return Largest(seconds(left),
                 {{Day, "あと{0}日"}, {Hour, "あと{0}時間"}, {Minute, "あと{0}分"}, {Second, "あと{0}秒"}});
}

std::string GetStringDateAndTimeFromMinutes(int minutes) { return GetRemainTime(minutes % (24 * 60) * Minute); }
