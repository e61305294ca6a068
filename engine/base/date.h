// Dates and times without a time zone, as the server sends them and the screens show them.
#pragma once
#include <chrono>
#include <optional>
#include <string>
#include <string_view>

using Span = std::chrono::milliseconds;
using DateTime = std::chrono::local_time<Span>;

// Formats may hold yyyy, MM, dd, HH, mm, ss and ddd (the weekday in Japanese). Other characters stand for themselves.
std::optional<DateTime> ParseDate(std::string_view text,
                                  std::string_view format);  // nothing unless the whole text matches
std::string FormatDate(DateTime date, std::string_view format);

inline std::chrono::local_days DayOf(DateTime date) { return std::chrono::floor<std::chrono::days>(date); }
int WeekdayOf(DateTime date);  // Sunday 0 to Saturday 6
