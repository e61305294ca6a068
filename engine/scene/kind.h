// The name of a class as text. Its layout file has the same name.
#pragma once
#include <string_view>

template <class T>
consteval std::string_view KindName() {
  std::string_view text = __PRETTY_FUNCTION__;  // "... KindName() [T = Name]"
  text.remove_prefix(text.find("T = ") + 4);
  text.remove_suffix(1);
  const std::size_t space = text.substr(0, text.find('<')).rfind("::");
  return space == text.npos ? text : text.substr(space + 2);
}
