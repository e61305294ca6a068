#include "engine/base/log.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <mutex>

namespace {
std::atomic<Log::Level> lowest = Log::Level::Info;
std::mutex lock;  // guards the two variables below
int captures = 0;
std::vector<std::string> captured;
}  // namespace

void Log::SetLevel(Level level) { lowest = level; }

void Log::Write(Level level, std::string line) {
  // Text from outside may hold line breaks or escape sequences for the terminal.
  std::ranges::replace_if(line, [](char c) { return (c >= 0 && c < ' ') || c == 127; }, ' ');
  const std::lock_guard guard(lock);
  if (captures > 0) {
    captured.push_back(std::move(line));
    return;
  }
  if (level < lowest) return;
  constexpr const char* marks[] = {"debug", "info ", "warn ", "error"};
  std::fprintf(stderr, "%s  %s\n", marks[int(level)], line.c_str());
}

Log::Capture::Capture() {
  const std::lock_guard guard(lock);
  if (captures++ == 0) captured.clear();
}

Log::Capture::~Capture() {
  const std::lock_guard guard(lock);
  --captures;
}

std::vector<std::string> Log::Capture::Lines() const {
  const std::lock_guard guard(lock);
  return captured;
}

std::string Log::Capture::Text() const {
  std::string text;
  for (const std::string& line : Lines()) text += line + "\n";
  return text;
}
