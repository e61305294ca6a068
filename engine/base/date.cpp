#include "engine/base/date.h"

#include "engine/base/format.h"

namespace {

struct Token {
  std::string_view Letters;
  int Field;  // year, month, day, hour, minute, second
};
constexpr Token Tokens[] = {{"yyyy", 0}, {"MM", 1}, {"dd", 2}, {"HH", 3}, {"mm", 4}, {"ss", 5}};
constexpr std::string_view Weekdays[] = {"日", "月", "火", "水", "木", "金", "土"};

const Token* TokenAt(std::string_view format) {
  for (const Token& token : Tokens) {
    if (format.starts_with(token.Letters)) return &token;
  }
  return nullptr;
}

}  // namespace

std::optional<DateTime> ParseDate(std::string_view text, std::string_view format) {
  using namespace std::chrono;
  int fields[] = {1, 1, 1, 0, 0, 0};
  while (!format.empty()) {
    const Token* token = TokenAt(format);
    const std::size_t length = token ? token->Letters.size() : 1;
    if (text.size() < length) return std::nullopt;
    if (token) {
      if (text[0] == '-' || !ReadNumber(text.substr(0, length), fields[token->Field])) return std::nullopt;
    } else if (text[0] != format[0]) {
      return std::nullopt;
    }
    text.remove_prefix(length);
    format.remove_prefix(length);
  }
  const year_month_day day{year{fields[0]}, month{unsigned(fields[1])}, std::chrono::day{unsigned(fields[2])}};
  if (!text.empty() || !day.ok() || fields[3] > 23 || fields[4] > 59 || fields[5] > 59) return std::nullopt;
  return local_days(day) + hours(fields[3]) + minutes(fields[4]) + seconds(fields[5]);
}

std::string FormatDate(DateTime date, std::string_view format) {
  using namespace std::chrono;
  const auto day = DayOf(date);
  const year_month_day parts(day);
  const hh_mm_ss time(date - day);
  const int fields[] = {int(parts.year()),         int(unsigned(parts.month())), int(unsigned(parts.day())),
                        int(time.hours().count()), int(time.minutes().count()),  int(time.seconds().count())};
  std::string text;
  while (!format.empty()) {
    if (format.starts_with("ddd")) {
      text += Weekdays[WeekdayOf(date)];
      format.remove_prefix(3);
    } else if (const Token* token = TokenAt(format)) {
      text += Format(token->Field == 0 ? "{0:D4}" : "{0:D2}", fields[token->Field]);
      format.remove_prefix(token->Letters.size());
    } else {
      text += format[0];
      format.remove_prefix(1);
    }
  }
  return text;
}

int WeekdayOf(DateTime date) { return int(std::chrono::weekday(DayOf(date)).c_encoding()); }
