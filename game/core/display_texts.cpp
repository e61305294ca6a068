#include "game/core/display_texts.h"

#include <cmath>

#include "engine/base/format.h"
#include "game/core/server_timer.h"

using namespace std::chrono;

namespace {
const ServerTimer& Timer() { return App::Get<ServerTimer>(); }
Span TimeLeft(std::string_view date) { return Timer().Parse(date) - Timer().GetServerTimeNow(); }
}  // namespace

std::string ConvertToDisplayDateTime(std::string_view date) {
  return date.empty() ? "" : FormatDate(Timer().Parse(date), "yyyy/MM/dd HH:mm");
}

std::string ConvertToDayAndTime(std::string_view date) {
  return date.empty() ? "" : FormatDate(Timer().Parse(date), "MM/dd HH:mm");
}

std::string DefineDateToString(std::string_view date) {
  if (date.empty()) return "-";
  const Span past = -TimeLeft(date);
  if (past < Span(0)) return "-";
  if (past < hours(2)) return Format("{0}分前", duration_cast<minutes>(past).count());
  if (past < hours(25)) return Format("{0}時間前", duration_cast<hours>(past).count());
  return Format("{0}日前", duration_cast<days>(past).count());
}

int DefineGivenDayUntil(std::string_view closeAt) {
  return closeAt.empty() ? -1 : int(duration_cast<days>(TimeLeft(closeAt)).count());
}
int DefineGivenHourUntil(std::string_view closeAt) {
  return closeAt.empty() ? -1 : int(duration_cast<hours>(TimeLeft(closeAt)).count() % 24);
}

bool IsWithinDuration(std::string_view releaseAt, std::string_view closeAt) {
  return (releaseAt.empty() || TimeLeft(releaseAt) < Span(0)) && (closeAt.empty() || TimeLeft(closeAt) > Span(0));
}

bool CheckDowCorrect(TimeEnums::DOW day) {
  using enum TimeEnums::DOW;
  const TimeEnums::DOW today = Timer().GetServerTimeDayOfWeek();
  if (day == WEEKEND) return today == SATURDAY || today == SUNDAY;
  return day == ALL || day == WEEKDAY || day == today;  // "weekday" matches every day
}

bool PassedDays(std::string_view date, int count) { return -TimeLeft(date) >= days(count); }

bool IsTargetTimeWithinSameDay(std::string_view date, std::string_view format) {
  const auto parsed = ParseDate(date, format);
  return parsed && Timer().GetServerTimeNow() - *parsed < days(1);
}

std::string InLines(std::string_view text, int letters) {
  std::string lines, line;
  while (!text.empty()) {
    if (text.starts_with('\n')) {
      lines += std::exchange(line, "") + "\n";
      text.remove_prefix(1);
      continue;
    }
    std::size_t end = std::min(text.find('\n'), text.size());
    for (const std::string_view pause : {"、", "。", "　", "……"}) {
      const std::size_t at = text.find(pause);
      if (at != text.npos) end = std::min(end, at + pause.size());
    }
    const std::string_view phrase = text.substr(0, end);
    if (!line.empty() && TextLength(line) + TextLength(phrase) > letters) {
      if (line.ends_with("　")) line.resize(line.size() - std::string_view("　").size());
      lines += std::exchange(line, "") + "\n";
    }
    line += phrase;
    text.remove_prefix(end);
  }
  return lines + line;
}

std::string SentenceByLine(std::string words) {
  constexpr std::string_view stop = "。";
  for (auto at = words.find(stop); at != std::string::npos; at = words.find(stop, at + 1)) {
    if (at + stop.size() < words.size()) words.insert(at + stop.size(), "\n");
  }
  return words;
}

std::string Shorten(std::string_view text, int letters) {
  std::string start;
  for (const std::string_view letter : LettersOf(text)) {
    if (letters-- == 0 || letter == "\n") return start + "…";
    start += letter;
  }
  return start;
}

std::string ConvertCountToStringLimitDigits(int value, int digits) {
  const int limit = int(std::pow(10.0f, digits)) - 1;
  return value <= limit ? std::to_string(value) : Format("{0}+", limit);
}

std::string ToCurrencyString(std::int64_t value) { return Format("{0:#,0}", value); }

std::string ToItemDisplayString(std::int64_t value) {
  return value > 9999 ? Format("x{0}万", value / 10000) : Format("x{0}", value);
}

std::string ToCountDisplayString(int value) { return Format("x{0}", value); }

std::string ToLargeDisplayString(std::int64_t value) {
  if (value >= 100000000) return Format("{0}億", value / 100000000);
  return value >= 10000 ? Format("{0}万", value / 10000) : std::to_string(value);
}

std::string ToLevelString(int value) { return Format("Lv: {0}", value); }
std::string ToRankingString(int value) { return Format("第{0}位", value); }
