// Files of content/ that tell of this world: who lives here, what is drawn, what a newcomer owns.
#pragma once
#include <stdexcept>

#include "engine/base/files.h"
#include "engine/base/record.h"

// Throws, and names the file, when it cannot be read or lacks what it is there for: ReadContent<Village>("…",
// &Village::Names).
template <class T, class Needed>
T ReadContent(const std::string& name, Needed needed) {
  const auto file = ContentFolder() / name;
  const auto text = ReadFile(file);
  auto read = text ? FromJson<T>(*text) : std::nullopt;
  if (!read || std::invoke(needed, *read).empty()) throw std::runtime_error(file.string() + " is missing or damaged");
  return std::move(*read);
}
