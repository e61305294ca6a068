// Reads the server's data files in content/.
#pragma once
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/record.h"

// Throws with the file's name when it cannot be read or when `needed` is empty: ReadContent<Village>("…",
// &Village::Names).
template <class T, class Needed>
T ReadContent(const std::string& name, Needed needed) {
  const auto file = ContentFolder() / name;
  const auto text = ReadFile(file);
  auto read = text ? FromJson<T>(*text) : std::nullopt;
  if (!read || std::invoke(needed, *read).empty()) throw std::runtime_error(file.string() + " is missing or damaged");
  return std::move(*read);
}
