#include "engine/draw/shelves.h"

#include <algorithm>

namespace {
constexpr int Step = 8;  // heights are rounded up to a multiple of this, so that texts of one size share a shelf
}

std::optional<Shelves::Place> Shelves::Take(int width, int height) {
  const int high = (height + Step - 1) / Step * Step;
  const auto gapIn = [width](Shelf& shelf) {
    return std::ranges::find_if(shelf.Gaps, [width](const Gap& gap) { return gap.Width >= width; });
  };
  Shelf* best = nullptr;
  for (Shelf& shelf : _shelves) {
    if (shelf.Height < high || gapIn(shelf) == shelf.Gaps.end()) continue;
    if (!IsEmpty(shelf) && shelf.Height > high * 3 / 2) continue;
    // Prefers a shelf in use to splitting an empty one.
    if (!best || std::pair(IsEmpty(shelf), shelf.Height) < std::pair(IsEmpty(*best), best->Height)) best = &shelf;
  }
  if (!best) return std::nullopt;
  if (IsEmpty(*best) && best->Height > high) {
    const auto at = best - _shelves.data();
    _shelves.insert(_shelves.begin() + at + 1, {best->Y + high, best->Height - high, {{0, _width}}});
    best = &_shelves[std::size_t(at)];
    best->Height = high;
  }
  const auto gap = gapIn(*best);
  const Place place{gap->X, best->Y};
  gap->X += width;
  gap->Width -= width;
  if (gap->Width == 0) best->Gaps.erase(gap);
  return place;
}

void Shelves::Give(Place place, int width) {
  const auto shelf = std::ranges::find(_shelves, place.Y, &Shelf::Y);
  auto& gaps = shelf->Gaps;
  auto gap = gaps.insert(std::ranges::lower_bound(gaps, place.X, {}, &Gap::X), {place.X, width});
  if (const auto next = gap + 1; next != gaps.end() && gap->X + gap->Width == next->X) {
    gap->Width += next->Width;
    gaps.erase(next);
  }
  if (gap != gaps.begin() && (gap - 1)->X + (gap - 1)->Width == gap->X) {
    (gap - 1)->Width += gap->Width;
    gaps.erase(gap);
  }
  if (!IsEmpty(*shelf)) return;
  // Joins empty neighbours, so that boxes of any height fit again.
  const auto absorb = [this](auto upper) {
    upper->Height += (upper + 1)->Height;
    _shelves.erase(upper + 1);
  };
  if (shelf + 1 != _shelves.end() && IsEmpty(*(shelf + 1))) absorb(shelf);
  if (shelf != _shelves.begin() && IsEmpty(*(shelf - 1))) absorb(shelf - 1);
}
