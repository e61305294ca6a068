#include "engine/draw/batches.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>

namespace {

constexpr std::ptrdiff_t FarthestBack = 12;  // batches among which a piece looks for its page
constexpr std::size_t MostChanges = 8;       // boxes that are drawn anew by themselves

// What remains of a box when that which is hidden is taken off its upper or lower side.
Rect Without(Rect box, const Rect& hidden) {
  constexpr float Half = 0.49f;  // the middle of a pixel counts
  if (hidden.W <= 0 || hidden.H <= 0) return box;
  const float left = std::ceil(hidden.X - Half), right = std::floor(hidden.Right() + Half);
  const float top = std::ceil(hidden.Y - Half), bottom = std::floor(hidden.Bottom() + Half);
  if (left > box.X || right < box.Right()) return box;
  if (top <= box.Y && bottom > box.Y) box = {box.X, bottom, box.W, std::max(0.0f, box.Bottom() - bottom)};
  if (bottom >= box.Bottom() && top < box.Bottom()) box.H = std::max(0.0f, top - box.Y);
  return box;
}

// A piece joins an earlier batch of its page when nothing that comes in between lies below it: in a list whose icons
// and texts come from two pages, all icons go out together and then all texts.
Batch& BatchFor(const Piece& piece, std::vector<Batch>& batches) {
  const auto lies = [&piece](const Piece* other) { return other->Box.Touches(piece.Box); };
  for (auto batch = batches.rbegin(); batch != batches.rend() && batch - batches.rbegin() < FarthestBack; ++batch) {
    const Piece& first = *batch->Pieces.front();
    if (first.On == piece.On && first.Opaque == piece.Opaque && first.Upright == piece.Upright) return *batch;
    if (batch->Box.Touches(piece.Box) && std::ranges::any_of(batch->Pieces, lies)) break;
  }
  return batches.emplace_back(Batch{.Pieces = {}, .Box = piece.Box, .Open = {}});
}

// Adds a box, in whole pixels. Those that touch become one, so that nothing is drawn twice.
void Join(std::vector<Rect>& boxes, const Rect& added) {
  const float x = std::floor(added.X), y = std::floor(added.Y);
  Rect box{x, y, std::ceil(added.Right()) - x, std::ceil(added.Bottom()) - y};
  for (auto other = boxes.begin(); other != boxes.end();) {
    if (!other->Touches(box)) {
      ++other;
      continue;
    }
    box = Around(box, *other);
    boxes.erase(other);
    other = boxes.begin();
  }
  boxes.push_back(box);
}

}  // namespace

std::vector<SeenPiece> SeenIn(const std::vector<Piece>& frame, Rect box) {
  std::vector<SeenPiece> seen;
  for (const Piece& piece : std::views::reverse(frame)) {
    if (box.W <= 0 || box.H <= 0) break;
    if (!piece.Box.Touches(box)) continue;
    seen.push_back({&piece, box});
    box = Without(box, piece.Hides);
  }
  std::ranges::reverse(seen);
  return seen;
}

std::vector<Batch> InBatches(const std::vector<SeenPiece>& pieces) {
  std::vector<Batch> batches;
  for (const auto& [piece, open] : pieces) {
    Batch& batch = BatchFor(*piece, batches);
    batch.Pieces.push_back(piece);
    batch.Box = Around(batch.Box, piece->Box);
    batch.Open = open;  // less is hidden of each than of those behind it
    batch.Sharp = batch.Sharp && piece->Sharp;
  }
  return batches;
}

std::vector<Batch> OneByOne(const std::vector<Piece>& frame, Rect box) {
  std::vector<Batch> batches;
  for (const Piece& piece : frame) batches.push_back({{&piece}, piece.Box, box, false});
  return batches;
}

std::vector<Rect> Changes(const std::vector<SeenPiece>& now, const std::vector<SeenPiece>& before) {
  const auto same = [](const SeenPiece& a, const SeenPiece& b) { return a.What->Shows(*b.What); };
  // Where some came or went, those in front of them and behind them are compared with themselves.
  auto [first, old] = std::ranges::mismatch(now, before, same);
  auto end = now.end(), oldEnd = before.end();
  while (end != first && oldEnd != old && same(end[-1], oldEnd[-1])) --end, --oldEnd;
  const bool inPairs = end - first == oldEnd - old;
  std::vector<Rect> changes;
  for (; first != end || old != oldEnd; first += first != end, old += old != oldEnd) {
    if (inPairs && same(*first, *old)) continue;
    if (first != end) Join(changes, first->What->Box);
    if (old != oldEnd) Join(changes, old->What->Box);
  }
  if (changes.size() > MostChanges) return {std::accumulate(changes.begin(), changes.end(), changes[0], Around)};
  return changes;
}
