// The levels of a player or card, for a gauge that fills with experience.
#pragma once
#include <algorithm>
#include <vector>

struct LevelSpan {
  int Level, Start, End;  // total experience at which it begins, and at which the next one does
};

// The level with this experience; beyond the last row the last level, full.
inline LevelSpan SpanAt(const std::vector<LevelSpan>& spans, int exp) {
  const auto next = std::ranges::upper_bound(spans, exp, {}, &LevelSpan::Start);
  return spans.empty() ? LevelSpan{1, 0, 0} : next == spans.begin() ? spans.front() : *std::prev(next);
}

inline float ShareOf(const LevelSpan& span, int exp) {
  return span.End > span.Start ? std::clamp(float(exp - span.Start) / float(span.End - span.Start), 0.0f, 1.0f) : 1;
}

// From rows that say where each level begins, in their order.
template <class Rows, class Level, class Start>
std::vector<LevelSpan> SpansOf(const Rows& rows, Level level, Start start) {
  std::vector<LevelSpan> spans;
  for (const auto& row : rows) {
    if (!spans.empty()) spans.back().End = row.*start;
    spans.push_back({row.*level, row.*start, 0});
  }
  return spans;
}
