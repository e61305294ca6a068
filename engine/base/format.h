// Texts with values in them, always in one culture: Format("{0:#,0} {1:D4}", gold, number).
#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A text with tags, as Text widgets read them: <color=#ff0000> <size=46%> <b> <i> <indent=20>.
struct MarkedText {
  std::string Text;
};

namespace format_detail {
double AsRead(float value);  // 0.1f is 0.1
struct Value {
  template <class T>
  Value(const T& value) {  // NOLINT: any value may stand in a text
    if constexpr (std::same_as<T, MarkedText>) {
      Is = Marked;
      Text = value.Text;
    } else if constexpr (std::is_enum_v<T>) {
      Is = Whole;
      Int = static_cast<std::int64_t>(value);
    } else if constexpr (std::same_as<T, float>) {
      Is = Real;
      Float = AsRead(value);
    } else if constexpr (std::floating_point<T>) {
      Is = Real;
      Float = value;
    } else if constexpr (std::integral<T>) {
      Is = Whole;
      Int = static_cast<std::int64_t>(value);
    } else {
      Is = Plain;
      Text = value;
    }
  }
  enum { Plain, Marked, Whole, Real } Is;
  std::string_view Text;
  std::int64_t Int = 0;
  double Float = 0;
};
std::string Fill(std::string_view pattern, std::initializer_list<Value> values, bool escape);
}  // namespace format_detail

// {0} as it is; {0:00} with at least two digits, as {0:D2}; {0:#,0} and {0:n0} in groups of three; {0:F2} with two
// decimals, {0:n1} with both; {0:0} rounded. "{{" is a brace.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  return format_detail::Fill(pattern, {format_detail::Value(args)...}, false);
}

// The same for a text with tags. Inserted texts show as they are, also when they hold "<" or "&".
template <class... Args>
MarkedText Markup(std::string_view pattern, const Args&... args) {
  return {format_detail::Fill(pattern, {format_detail::Value(args)...}, true)};
}

// "<" becomes "&lt;", ">" "&gt;" and "&" "&amp;".
std::string Escape(std::string_view text);

// The pieces between the separators, empty ones too; an empty text has none.
std::vector<std::string> Split(std::string_view text, char separator);

// "1,2,3"
template <class Parts>
std::string Join(const Parts& parts, std::string_view separator) {
  std::string text;
  for (bool first = true; const auto& part : parts) {
    if (!first) text += separator;
    text += Format("{0}", part);
    first = false;
  }
  return text;
}

// The letters as people count them, each with all its bytes.
std::vector<std::string_view> LettersOf(std::string_view text);

// False when the text is not a number from its start to its end; then `number` stays. Also for std::int64_t and float.
template <class Number>
bool ReadNumber(std::string_view text, Number& number);

// Every mark in the text becomes the value.
std::string Replace(std::string text, std::string_view mark, std::string_view value);

std::string ToLower(std::string text);  // the letters A to Z
std::string ToUpper(std::string text);

// The length that limits of names and messages mean: characters, of which those beyond the basic plane count twice.
int TextLength(std::string_view text);

// To a whole number without surprises: cut off towards zero, held within the range, not-a-number gives 0.
int ToInt(double value);
