#include "engine/ui/list.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/scene/app.h"
#include "engine/scene/touch_router.h"

namespace {
constexpr float PullToLoad = 60;  // how far beyond an end the player pulls to load more
}

bool List::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "snap") {
    _snaps = value == "1";
    return true;
  }
  if (name == "most") return ReadNumber(value, _most);
  if (name != "columns") return ScrollView::SetAttribute(name, value);
  return ReadNumber(value, _columns) && _columns > 0;
}

void List::Replace(std::vector<Row> rows, Reader from) {
  // The row at the start of the view stays in place if its key still exists.
  const std::size_t first = std::size_t(Page());
  const bool keeps = from == Reader::Keep && first < _rows.size();
  const std::int64_t key = keeps ? _rows[first].Key : 0;
  const float start = keeps ? _rows[first].Start : 0, off = Offset() - start;
  // In reverse, so that each row gets its old cell back, also one that a finger holds down.
  while (!_shown.empty()) Idle(_shown.rbegin()->first);
  if (rows.size() < _rows.size()) App::Get<TouchRouter>().HaveGone(*this);
  _rows = std::move(rows);
  _from = from;
  if (Box().W <= 0) return Relayout();
  Measure();
  const auto same = std::ranges::find(_rows, key, &Row::Key);
  if (from == Reader::Top) MoveTo(0);
  if (from == Reader::Bottom) MoveTo(Reach());
  if (keeps && same != _rows.end() && same->Start != start) MoveTo(same->Start + off);  // else it keeps scrolling
  Update();
}

// Computes where each row starts. Cells of one layout have the same length.
void List::Measure() {
  const Point view{Box().W, Box().H};
  const BoxRules& rules = Content().Rules;
  const Edges& pad = rules.Pad;
  const float breadth = Sideways() ? view.Y - pad.Top - pad.Bottom : view.X - pad.Left - pad.Right;
  _breadth = (breadth - rules.Gap * float(_columns - 1)) / float(_columns);
  float at = Sideways() ? pad.Left : pad.Top;
  for (std::size_t i = 0; i < _rows.size(); ++i) {
    Row& row = _rows[i];
    if (row.Own <= 0 && !_lengths.contains(row.Layout)) {
      Node& cell = Take(row.Layout);
      _lengths[row.Layout] = Along(SizeOf(cell, Sideways() ? Point{view.X, _breadth} : Point{_breadth, view.Y}));
      _idle[row.Layout].push_back(&cell);
    }
    row.Length = row.Own > 0 ? row.Own : std::max(1.0f, _lengths[row.Layout]);
    row.Start = at;
    if (int(i) % _columns == _columns - 1 || i + 1 == _rows.size()) at += row.Length + rules.Gap;
  }
  const float end = at - (_rows.empty() ? 0 : rules.Gap) + (Sideways() ? pad.Right : pad.Bottom);
  Put(Content(), Sideways() ? Rect{0, 0, end, view.Y} : Rect{0, 0, view.X, end});
  SetLength(end);
  const Length height{Length::Units, std::min(end, _most)};
  if (_most <= 0 || _rows.empty() || Rules.Height == height) return;
  Rules.Height = height;
  Relayout();
}

void List::ArrangeChildren() {
  if (_from == Reader::Bottom && _breadth == 0) {
    Measure();
    MoveTo(Reach());
  } else {
    Measure();
  }
  Update();
}

// A single column fills the view. In a grid, a cell keeps its own size and is centred in its column.
Rect List::BoxOf(std::size_t row) const {
  const Edges& pad = Content().Rules.Pad;
  const BoxRules& cell = _shown.at(row)->Rules;
  const Length& own = Sideways() ? cell.Height : cell.Width;
  const float breadth = _columns > 1 && own.Is == Length::Units ? std::min(own.Value, _breadth) : _breadth;
  const float across = float(int(row) % _columns) * (_breadth + Content().Rules.Gap) + (_breadth - breadth) / 2;
  const Row& at = _rows[row];
  return Sideways() ? Rect{at.Start, pad.Top + across, at.Length, breadth}
                    : Rect{pad.Left + across, at.Start, breadth, at.Length};
}

Node& List::Take(const std::string& layout) {
  auto& [name, idle] = *_idle.try_emplace(layout).first;
  Node* cell = idle.empty() ? &_make(name) : idle.back();  // the cell keeps a string_view of this name
  if (!idle.empty()) idle.pop_back();
  cell->Hide();
  return *cell;
}

// Ends all tasks of the row, also those of free functions that one of its buttons has started. A task that must outlast
// a refill has to be awaited by a member function of the view.
void List::Idle(std::size_t row) {
  const auto shown = _shown.find(row);
  shown->second->Hide();
  shown->second->Reset();
  _idle[_rows[row].Layout].push_back(shown->second);
  _shown.erase(shown);
}

// Gives cells to the rows in view, and takes back those of rows that have left it.
void List::Update() {
  const float view = Along({Box().W, Box().H}), from = Offset(), to = from + view;
  const auto inView = [&](const Row& row) { return row.Start < to && row.Start + row.Length > from; };
  std::vector<std::size_t> gone;
  for (const auto& [row, cell] : _shown) {
    if (!inView(_rows[row])) gone.push_back(row);
  }
  for (std::size_t row : gone) Idle(row);
  const auto first =
      std::ranges::partition_point(_rows, [&](const Row& row) { return row.Start + row.Length <= from; });
  for (std::size_t row = std::size_t(first - _rows.begin()); row < _rows.size() && inView(_rows[row]); ++row) {
    if (_shown.contains(row)) {
      Put(*_shown[row], BoxOf(row));
      continue;
    }
    Node& cell = Take(_rows[row].Layout);
    _shown[row] = &cell;
    cell.Show();
    _fill(cell, row);
    Put(cell, BoxOf(row));
  }
}

void List::LateFrame() {
  if (Box().W > 0) Update();
}

void List::Refill() {
  for (const auto& [row, cell] : std::map(_shown)) {
    cell->Reset();
    _fill(*cell, row);
  }
}

Node* List::CellAt(std::size_t row) {
  const auto found = _shown.find(row);
  return found == _shown.end() ? nullptr : found->second;
}

void List::ShowRow(std::size_t row, float seconds) {
  if (row >= _rows.size()) return;
  const float view = Along({Box().W, Box().H}), start = _rows[row].Start, end = start + _rows[row].Length;
  if (start < Offset())
    MoveTo(start, seconds);
  else if (end > Offset() + view)
    MoveTo(end - view, seconds);
  if (seconds <= 0) Update();
}

int List::Page() const {
  const auto first = std::ranges::partition_point(
      _rows, [&](const Row& row) { return row.Start + row.Length / 2 < std::max(Offset(), 0.0f); });
  return int(first - _rows.begin());
}

float List::SnapTo(float offset) {
  if (!_snaps || _rows.empty()) return offset;
  const auto nearest =
      std::ranges::min_element(_rows, {}, [&](const Row& row) { return std::abs(row.Start - offset); });
  int page = int(nearest - _rows.begin());
  const bool fillsView = nearest->Length > Along({Box().W, Box().H}) / 2;
  if (_grabbed && fillsView) page = std::clamp(page, *_grabbed - 1, *_grabbed + 1);  // one page for each flick
  return std::min(_rows[std::size_t(std::clamp(page, 0, int(_rows.size()) - 1))].Start, Reach());
}

void List::DragBegan(const Touch& touch) {
  _grabbed = Page();
  ScrollView::DragBegan(touch);
}

void List::DragEnded(const Touch& touch) {
  const float offset = Offset();
  ScrollView::DragEnded(touch);
  _grabbed.reset();
  if (offset < -PullToLoad) PulledPastStart.Raise();
  if (offset > Reach() + PullToLoad) PulledPastEnd.Raise();
}
