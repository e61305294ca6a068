#include "engine/base/format.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <limits>

namespace {

using format_detail::Value;

std::string Grouped(std::string digits) {
  const std::size_t sign = digits.starts_with('-') ? 1 : 0;
  const std::size_t end = std::min(digits.find('.'), digits.size());
  for (std::size_t at = end; at > sign + 3;) digits.insert(at -= 3, ",");
  return digits;
}

std::string Padded(std::string digits, std::size_t width) {
  const std::size_t sign = digits.starts_with('-') ? 1 : 0;
  if (digits.size() - sign < width) digits.insert(sign, width - (digits.size() - sign), '0');
  return digits;
}

void Increment(std::string& number) {
  for (std::size_t i = number.size(); i-- > 0;) {
    if (number[i] == '.') continue;
    if (number[i] == '-') break;
    if (number[i]++ < '9') return;
    number[i] = '0';
  }
  number.insert(number.starts_with('-') ? 1 : 0, 1, '1');
}

// Rounds the decimal digits, not the binary value, and halves away from zero: 1.005 with two decimals is 1.01.
std::string Decimals(double value, int count) {
  if (!std::isfinite(value)) return value != value ? "NaN" : value < 0 ? "-∞" : "∞";
  char buffer[400];
  std::string text(buffer, std::to_chars(buffer, buffer + sizeof buffer, value, std::chars_format::fixed).ptr);
  if (text.find('.') == text.npos) text += '.';
  const std::size_t end = text.find('.') + 1 + std::size_t(count);
  const bool up = text.size() > end && text[end] >= '5';
  text.resize(end, '0');
  if (up) Increment(text);
  if (count == 0) text.pop_back();
  if (text.starts_with('-') && text.find_first_not_of("-0.") == text.npos) text.erase(0, 1);
  return text;
}

std::string Shortest(double value) {
  if (!std::isfinite(value)) return Decimals(value, 0);
  char text[64];
  return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

int CountIn(std::string_view text, int otherwise) {
  ReadNumber(text, otherwise);
  return std::clamp(otherwise, 0, 30);
}

bool BeginsLetter(char byte) { return (byte & 0xC0) != 0x80; }  // false for the later bytes of a UTF-8 character

std::string Show(const Value& value, std::string_view spec) {
  if (value.Is == Value::Plain || value.Is == Value::Marked) return std::string(value.Text);
  const auto fixed = [&](int decimals) {
    return value.Is == Value::Whole && decimals == 0
               ? std::to_string(value.Int)
               : Decimals(value.Is == Value::Whole ? double(value.Int) : value.Float, decimals);
  };
  if (spec.empty()) return value.Is == Value::Whole ? std::to_string(value.Int) : Shortest(value.Float);
  const std::string_view rest = spec.substr(1);
  switch (spec[0]) {
    case 'F':
    case 'f':
      return fixed(CountIn(rest, 2));
    case 'N':
    case 'n':
      return Grouped(fixed(CountIn(rest, 2)));
    case 'D':
    case 'd':
      return Padded(fixed(0), std::size_t(CountIn(rest, 1)));
    case '#':
      return Grouped(fixed(0));  // "#,0" and "#,##0"
    default:
      break;
  }
  const std::size_t point = spec.find('.');  // "0", "00", "0.0"
  const std::size_t whole = std::min(point, spec.size());
  return Padded(fixed(point == spec.npos ? 0 : int(spec.size() - point - 1)), point == spec.npos ? whole : 1);
}

}  // namespace

double format_detail::AsRead(float value) {
  if (!std::isfinite(value)) return value;
  char text[64];
  double read = value;
  std::from_chars(text, std::to_chars(text, text + sizeof text, value).ptr, read);
  return read;
}

std::string format_detail::Fill(std::string_view pattern, std::initializer_list<Value> values, bool escape) {
  std::string text;
  for (std::size_t at = 0; at < pattern.size(); ++at) {
    const char c = pattern[at];
    if ((c == '{' || c == '}') && at + 1 < pattern.size() && pattern[at + 1] == c) {
      text += c;
      ++at;
      continue;
    }
    const std::size_t end = c == '{' ? pattern.find('}', at) : pattern.npos;
    if (end == pattern.npos) {
      text += c;
      continue;
    }
    const std::string_view slot = pattern.substr(at + 1, end - at - 1);
    std::size_t index = values.size();
    std::from_chars(slot.data(), slot.data() + slot.size(), index);
    if (index < values.size()) {
      const Value& value = values.begin()[index];
      const std::size_t colon = slot.find(':');
      const std::string shown = Show(value, colon == slot.npos ? "" : slot.substr(colon + 1));
      text += escape && value.Is != Value::Marked ? Escape(shown) : shown;
    }
    at = end;
  }
  return text;
}

std::string Escape(std::string_view text) {
  std::string escaped;
  for (char c : text) {
    if (c == '<')
      escaped += "&lt;";
    else if (c == '>')
      escaped += "&gt;";
    else if (c == '&')
      escaped += "&amp;";
    else
      escaped += c;
  }
  return escaped;
}

std::vector<std::string> Split(std::string_view text, char separator) {
  std::vector<std::string> pieces;
  if (text.empty()) return pieces;
  for (std::size_t end = 0; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1)) {
    pieces.emplace_back(text.substr(0, end));
  }
  pieces.emplace_back(text);
  return pieces;
}

std::vector<std::string_view> LettersOf(std::string_view text) {
  std::vector<std::string_view> letters;
  for (std::size_t from = 0, to = 0; from < text.size(); from = to) {
    do ++to;
    while (to < text.size() && !BeginsLetter(text[to]));
    letters.push_back(text.substr(from, to - from));
  }
  return letters;
}

template <class Number>
bool ReadNumber(std::string_view text, Number& number) {
  Number read{};
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
  if (error != std::errc() || end != text.data() + text.size()) return false;
  number = read;
  return true;
}
template bool ReadNumber(std::string_view text, int& number);
template bool ReadNumber(std::string_view text, std::int64_t& number);
template bool ReadNumber(std::string_view text, float& number);

std::string Replace(std::string text, std::string_view mark, std::string_view value) {
  for (std::size_t at = 0; !mark.empty() && (at = text.find(mark, at)) != text.npos; at += value.size()) {
    text.replace(at, mark.size(), value);
  }
  return text;
}

std::string ToLower(std::string text) {
  for (char& c : text) c = c >= 'A' && c <= 'Z' ? char(c - 'A' + 'a') : c;
  return text;
}

std::string ToUpper(std::string text) {
  for (char& c : text) c = c >= 'a' && c <= 'z' ? char(c - 'a' + 'A') : c;
  return text;
}

int TextLength(std::string_view text) {
  int length = 0;
  for (const char c : text) {
    if (BeginsLetter(c)) length += static_cast<unsigned char>(c) >= 0xF0 ? 2 : 1;
  }
  return length;
}

int ToInt(double value) {
  if (value != value) return 0;
  constexpr double least = std::numeric_limits<int>::min(), most = std::numeric_limits<int>::max();
  return int(std::clamp(value, least, most));
}
