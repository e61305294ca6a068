// Writes one line for each call to standard error. Never pass it a secret.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/format.h"

namespace Log {

enum class Level { Debug, Info, Warning, Error, Off };

void Write(Level level, std::string line);
void SetLevel(Level level);

template <class... Args>
void Debug(std::string_view pattern, const Args&... args) {
  Write(Level::Debug, Format(pattern, args...));
}
template <class... Args>
void Info(std::string_view pattern, const Args&... args) {
  Write(Level::Info, Format(pattern, args...));
}
template <class... Args>
void Warn(std::string_view pattern, const Args&... args) {
  Write(Level::Warning, Format(pattern, args...));
}
template <class... Args>
void Error(std::string_view pattern, const Args&... args) {
  Write(Level::Error, Format(pattern, args...));
}

// Collects all lines, of every level, instead of printing them, while it exists.
class Capture {
 public:
  Capture();
  Capture(const Capture&) = delete;
  ~Capture();
  std::vector<std::string> Lines() const;
  std::string Text() const;
};

}  // namespace Log
