#include "engine/ui/scroll_view.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"

namespace {
constexpr float Slowing = 0.135f;   // share of its speed that a flick keeps after one second
constexpr float SlowestSpeed = 12;  // units a second; slower movement stops
constexpr float Flying = 200;       // units a second; below it a touch is a tap on the row, not a stop
constexpr float PullBack = 14;      // how fast the content returns from beyond its ends; higher is faster
constexpr float WheelStep = 90;
constexpr float BarBreadth = 8, ShortestBar = 40;
constexpr float BarReach = 16;  // distance from the bar at which a touch still grabs it
constexpr Color Track = Color::Hex(0x1A1433, 0.2f);
constexpr float Endless = 1e6f;
}  // namespace

ScrollView::ScrollView() { Hold(_content); }

bool ScrollView::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "sideways")
    _sideways = value == "1";
  else if (name == "bar")
    _showsBar = value == "1";
  else if (name == "edge") {
    _edge = value == "free" ? Edge::Free : value == "clamped" ? Edge::Clamped : Edge::Elastic;
    return _edge != Edge::Elastic || value == "elastic";
  } else if (name == "gap" || name == "pad" || name == "flow" || name == "columns") {
    _content.Set(name, value);
  } else
    return false;
  return true;
}

ScrollView::Edge ScrollView::Ends() const {
  return _edge == Edge::Elastic && App::Get<ScrollEnds>().AreHard ? Edge::Clamped : _edge;
}

// Sizes are rounded, so the content may be a fraction of a unit too long. That is no reason to scroll.
float ScrollView::Reach() const {
  const float more = _length - Along({Box().W, Box().H});
  return more < 1 ? 0 : more;
}

float ScrollView::Share() const { return Reach() > 0 ? _offset / Reach() : 0; }

void ScrollView::SetLength(float length) {
  _length = length;
  if (!_dragged && Ends() != Edge::Free) Place(std::clamp(_offset, 0.0f, Reach()));
}

void ScrollView::ArrangeChildren() {
  const Point view{Box().W, Box().H};
  const Point asked = SizeOf(_content, _sideways ? Point{Endless, view.Y} : Point{view.X, Endless});
  const float length = std::max(Along(asked), Along(view));
  Put(_content, _sideways ? Rect{0, 0, length, view.Y} : Rect{0, 0, view.X, length});
  SetLength(length);
}

void ScrollView::Place(float offset) {
  if (offset == _offset) return;
  _offset = offset;
  _content.Motion.Offset = _sideways ? Point{-std::round(offset), 0} : Point{0, -std::round(offset)};
  Moved.Raise(offset);
}

void ScrollView::MoveTo(float offset, float seconds) {
  _speed = 0;
  _glide.End();
  const float goal = std::clamp(offset, 0.0f, Reach());
  _goal = goal;
  if (seconds > 0)
    _glide = Glide(_offset, goal, seconds);
  else
    Place(goal);
}

Task<> ScrollView::Glide(float from, float to, float seconds) {
  co_await Tween(
      seconds, Ease::OutCubic, [this, from, to](float t) { Place(from + (to - from) * t); }, Clock::Unscaled);
}

bool ScrollView::TakesDrag(Point way) const {
  const bool along = _sideways ? std::abs(way.X) >= std::abs(way.Y) : std::abs(way.Y) >= std::abs(way.X);
  return _enabled && along && (Reach() > 0 || Ends() != Edge::Clamped);
}

// A touch stops a flick. A glide to a chosen place continues unless the player drags.
bool ScrollView::StopsMotion() { return std::abs(std::exchange(_speed, 0.0f)) > Flying; }

void ScrollView::DragBegan(const Touch& touch) {
  if (!TakesDrag(touch.At - touch.Start)) return;
  _speed = 0;
  _glide.End();
  _dragged = true;
  _holdsBar = IsOnBar(touch.Start);
}

void ScrollView::Dragged(const Touch& touch) {
  if (!_dragged) return;
  _glide.End();  // a drag overrides the wheel and ShowRow
  if (_holdsBar) {
    const float way = std::max(1.0f, Along({Box().W, Box().H}) - BarLength());
    return Place(std::clamp(_offset + Along(touch.Delta) * Reach() / way, 0.0f, Reach()));
  }
  float step = -Along(touch.Delta);
  const bool outside = _offset < 0 || _offset > Reach();
  if (Ends() == Edge::Elastic && outside) step /= 2;
  const float next = _offset + step;
  Place(Ends() == Edge::Clamped ? std::clamp(next, 0.0f, Reach()) : next);
  _hand.Add(step);
}

void ScrollView::DragEnded(const Touch&) {
  if (!std::exchange(_dragged, false)) return;
  _speed = _hand.End(App::Current().FrameSeconds());
  const float rest = _offset + _speed / -std::log(Slowing);
  if (Snaps()) MoveTo(SnapTo(std::clamp(rest, 0.0f, Reach())), 0.25f);
}

bool ScrollView::Wheel(float turn) {
  if (!_enabled || Reach() <= 0) return false;
  // Several quick turns add up: each starts from the goal of the one before.
  MoveTo(SnapTo(std::clamp(Goal() - turn * WheelStep, 0.0f, Reach())), 0.15f);
  return true;
}

void ScrollView::Frame(float) {
  const float seconds = App::Current().FrameSeconds();
  if (_dragged) return _hand.Frame(seconds);
  if (_glide.Running()) return;
  if (_speed != 0) {
    Place(_offset + _speed * seconds);
    _speed *= std::pow(Slowing, seconds);
    if (std::abs(_speed) < SlowestSpeed) _speed = 0;
  }
  const float inside = std::clamp(_offset, 0.0f, Reach());
  if (Ends() == Edge::Free || inside == _offset) return;
  _speed = 0;
  const float left = (_offset - inside) * std::exp(-PullBack * seconds);
  Place(Ends() == Edge::Clamped || std::abs(left) < 0.5f ? inside : inside + left);
}

float ScrollView::BarLength() const {
  const float view = Along({Box().W, Box().H});
  return std::max(ShortestBar, view * view / _length);
}

float ScrollView::BarStart() const {
  return (Along({Box().W, Box().H}) - BarLength()) * std::clamp(Share(), 0.0f, 1.0f);
}

// A touch beside the bar drags the content, even at the view's edge.
bool ScrollView::IsOnBar(Point place) const {
  if (!_showsBar || Reach() <= 0) return false;
  const Point here = ToScreen().Inverse()(place);
  const float along = Along(here) - BarStart(), fromEdge = _sideways ? Box().H - here.Y : Box().W - here.X;
  return fromEdge < BarReach && along > -BarReach && along < BarLength() + BarReach;
}

void ScrollView::DrawOver(Painter& painter) {
  if (!_showsBar || Reach() <= 0) return;
  if (!_bar) _bar = App::Get<Pictures>().Load("ui/scrollbar");
  if (!_bar) return;
  const float view = Along({Box().W, Box().H}), size = BarLength();
  const float at = BarStart();
  const auto along = [&](float from, float length) {
    return _sideways ? Rect{from, Box().H - BarBreadth, length, BarBreadth}
                     : Rect{Box().W - BarBreadth, from, BarBreadth, length};
  };
  painter.Draw(*_bar, along(0, view), Track);
  painter.Draw(*_bar, along(at, size));
}
