#include "engine/draw/batches.h"

#include <algorithm>
#include <cmath>
#include <numeric>
#include <ranges>

namespace {

constexpr std::ptrdiff_t FarthestBack = 12;  // how many earlier batches a piece may join
constexpr std::size_t MostChanges = 8;       // with more boxes, one large box is redrawn

// The box without its hidden upper or lower part.
Rect Without(Rect box, const Rect& hidden) {
  constexpr float Half = 0.49f;  // a pixel is hidden when its centre is
  if (hidden.W <= 0 || hidden.H <= 0) return box;
  const float left = std::ceil(hidden.X - Half), right = std::floor(hidden.Right() + Half);
  const float top = std::ceil(hidden.Y - Half), bottom = std::floor(hidden.Bottom() + Half);
  if (left > box.X || right < box.Right()) return box;
  if (top <= box.Y && bottom > box.Y) box = {box.X, bottom, box.W, std::max(0.0f, box.Bottom() - bottom)};
  if (bottom >= box.Bottom() && top < box.Bottom()) box.H = std::max(0.0f, top - box.Y);
  return box;
}

// Finds a batch that the piece can join: an earlier one on the same page, if no piece between them overlaps this one.
// In a list whose icons and texts lie on two pages, all icons go out in one call, and then all texts.
Batch& BatchFor(const Piece& piece, std::vector<Batch>& batches) {
  const auto lies = [&piece](const Piece* other) { return other->Box.Touches(piece.Box); };
  for (auto batch = batches.rbegin(); batch != batches.rend() && batch - batches.rbegin() < FarthestBack; ++batch) {
    const Piece& first = *batch->Pieces.front();
    if (first.On == piece.On && first.Opaque == piece.Opaque && first.Upright == piece.Upright) return *batch;
    if (batch->Box.Touches(piece.Box) && std::ranges::any_of(batch->Pieces, lies)) break;
  }
  return batches.emplace_back(Batch{.Pieces = {}, .Box = piece.Box, .Clip = {}});
}

// Adds a box in whole pixels. Boxes that touch are merged, so that nothing is drawn twice.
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

std::vector<VisiblePiece> VisibleIn(const std::vector<Piece>& frame, Rect box) {
  std::vector<VisiblePiece> seen;
  for (const Piece& piece : std::views::reverse(frame)) {
    if (box.W <= 0 || box.H <= 0) break;
    if (!piece.Box.Touches(box)) continue;
    seen.push_back({&piece, box});
    box = Without(box, piece.Hides);
  }
  std::ranges::reverse(seen);
  return seen;
}

std::vector<Batch> InBatches(const std::vector<VisiblePiece>& pieces) {
  std::vector<Batch> batches;
  for (const auto& [piece, clip] : pieces) {
    Batch& batch = BatchFor(*piece, batches);
    batch.Pieces.push_back(piece);
    batch.Box = Around(batch.Box, piece->Box);
    batch.Clip = clip;  // the last piece is the nearest, and has the largest clip
    batch.Sharp = batch.Sharp && piece->Sharp;
  }
  return batches;
}

std::vector<Batch> OneByOne(const std::vector<Piece>& frame, Rect box) {
  std::vector<Batch> batches;
  for (const Piece& piece : frame) batches.push_back({{&piece}, piece.Box, box, false});
  return batches;
}

std::vector<Rect> Changes(const std::vector<VisiblePiece>& now, const std::vector<VisiblePiece>& before) {
  const auto same = [](const VisiblePiece& a, const VisiblePiece& b) { return a.What->Shows(*b.What); };
  // Where pieces came or went, the unchanged ones before and after them are still compared in pairs.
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
