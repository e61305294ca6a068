// Formats values into texts, the same in every locale: Format("{0:#,0} {1:D4}", gold, number).
#pragma once
#include <concepts>
#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// A text with tags for Text widgets: <color=#ff0000> <size=46%> <b> <i> <indent=20>.
struct MarkedText {
  std::string Text;
};

namespace format_detail {
double AsRead(float value);  // the shortest decimal that reads as this float: 0.1f becomes 0.1
struct Value {
  template <class T>
  Value(const T& value) {  // NOLINT: implicit, so that any value can be an argument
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

// {0} shows the value as it is. {0:00} and {0:D2} pad to two digits, {0:#,0} and {0:n0} group the thousands, {0:F2}
// shows two decimals, {0:n1} groups and shows one, {0:0} rounds. "{{" is a brace.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  return format_detail::Fill(pattern, {format_detail::Value(args)...}, false);
}

// The same for a text with tags. "<" and "&" in the inserted values are escaped.
template <class... Args>
MarkedText Markup(std::string_view pattern, const Args&... args) {
  return {format_detail::Fill(pattern, {format_detail::Value(args)...}, true)};
}

// Escapes "<", ">" and "&" as &lt; &gt; and &amp;.
std::string Escape(std::string_view text);

// The parts between the separators, also empty ones. An empty text gives an empty list.
std::vector<std::string> Split(std::string_view text, char separator);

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

// The characters (code points) of a text, each with all its bytes.
std::vector<std::string_view> LettersOf(std::string_view text);

// False when the text is not entirely a number; then `number` keeps its value. Also for std::int64_t and float.
template <class Number>
bool ReadNumber(std::string_view text, Number& number);

std::string Replace(std::string text, std::string_view mark, std::string_view value);

std::string ToLower(std::string text);  // A to Z only
std::string ToUpper(std::string text);

// The length in UTF-16 units, as the server counts it for names and messages.
int TextLength(std::string_view text);

// Rounds towards zero and clamps to the range of int. NaN gives 0.
int ToInt(double value);
