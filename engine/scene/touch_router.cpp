#include "engine/scene/touch_router.h"

#include <algorithm>

#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"

namespace {
constexpr float DragStart = 10;      // canvas units that a finger may move before it is a drag
constexpr float NextTo = 60;         // canvas units between two taps at the same place
constexpr double LongestSeries = 1;  // seconds after which the next quick tap counts again

// The window or screen that contains the node: a child of one of the layers.
Node* ViewOf(Node* node) {
  while (node && node->Parent() && node->Parent()->Parent() && node->Parent()->Parent()->Parent())
    node = node->Parent();
  return node;
}
}  // namespace

// The frontmost node at this place that takes touches. Children come before their parents.
Node* TouchRouter::Find(Node& node, Point at) {
  if (!node._visible) return nullptr;
  const Point here = node.ToParent().Inverse()(at);
  const bool inside = Rect{0, 0, node._box.W, node._box.H}.Contains(here);
  if (node.Clips() && !inside) return nullptr;
  for (auto child = node._children.rbegin(); child != node._children.rend(); ++child) {
    if (Node* found = Find(**child, here)) return found;
  }
  return inside && node.TakesTouch() ? &node : nullptr;
}

Node* TouchRouter::At(Point place) { return Find(App::Current().Root(), place); }

bool TouchRouter::FollowsTap(Point at) const {
  const Point way = at - _tap.At;
  return _tap.When >= 0 && _now - _tap.When < QuickSeconds && std::hypot(way.X, way.Y) < NextTo;
}

bool TouchRouter::IsMeant(Point at) const {
  return !FollowsTap(at) || (_tap.Pressed && _tap.Pressed->IsVisible() && ViewOf(At(at)) == _tap.On.Get());
}

void TouchRouter::HaveGone(const Node& from) {
  if (from.BoxOnScreen().Contains(_tap.At)) _tap.On = {};
  for (auto& [finger, press] : _presses) {
    for (const Node* node = press.Pressed.Get(); node; node = node->_parent) press.IsMeant &= node != &from;
  }
}

void TouchRouter::Hear(const PointerEvent& event) {
  Heard.Raise(event);
  if (event.What == PointerEvent::Up && FollowsTap(event.At) && _now - _tap.Began < LongestSeries) _tap.When = _now;
  if (!App::Get<InputGuards>().IsOpen()) return Cancel();
  if (event.What == PointerEvent::Down) return Down(event);
  if (event.What == PointerEvent::Wheel) {
    for (Node* node = At(event.At); node && !node->Wheel(event.Turn); node = node->_parent) {
    }
    return;
  }
  const auto press = _presses.find(event.Pointer);
  if (press == _presses.end()) return;
  Move(press->second, event.At);
  if (event.What != PointerEvent::Up) return;
  Press last = press->second;
  _presses.erase(press);
  Up(last);
}

void TouchRouter::Down(const PointerEvent& event) {
  Press press{{.At = event.At, .Start = event.At}, At(event.At), {}, IsMeant(event.At)};
  for (Node* node = press.Pressed.Get(); node; node = node->_parent) press.IsMeant &= !node->StopsMotion();
  if (press.Pressed) press.Pressed->Pressed(press.Now);
  _presses[event.Pointer] = press;
}

void TouchRouter::Move(Press& press, Point at) {
  press.Now.Delta = at - press.Now.At;
  press.Now.At = at;
  if (press.Now.Delta == Point{}) return;
  const Point way = at - press.Now.Start;
  if (!press.Now.Dragging && std::hypot(way.X, way.Y) >= DragStart) {
    for (Node* node = press.Pressed.Get(); node && !press.Dragger; node = node->_parent) {
      const bool taken = std::ranges::any_of(_presses, [node](const auto& one) { return one.second.Dragger == node; });
      if (!taken && node->TakesDrag(way)) press.Dragger = node;
    }
    if (press.Dragger) {
      press.Now.Dragging = true;
      press.Dragger->DragBegan(press.Now);
      if (press.Pressed && !(press.Pressed == press.Dragger)) press.Pressed->DragBegan(press.Now);
    }
  }
  if (press.Dragger) press.Dragger->Dragged(press.Now);
}

void TouchRouter::Up(Press& press) {
  if (press.Dragger) press.Dragger->DragEnded(press.Now);
  if (!press.Pressed) return;
  if (press.Now.Dragging && !(press.Pressed == press.Dragger)) press.Pressed->DragEnded(press.Now);
  const bool tapped = press.IsMeant && !press.Now.Dragging && At(press.Now.At) == press.Pressed.Get();
  if (tapped) _tap = {press.Pressed, ViewOf(press.Pressed.Get()), press.Now.At, _now, _now};
  press.Pressed->Released(press.Now, tapped);
}

bool TouchRouter::IsOver(const Node& node) const {
  return std::ranges::any_of(_presses, [&](const auto& one) {
    const Press& press = one.second;
    return press.IsMeant && press.Pressed.Get() == &node && At(press.Now.At) == &node;
  });
}

void TouchRouter::Cancel() {
  for (auto& [finger, press] : std::exchange(_presses, {})) {
    if (press.Dragger) press.Dragger->DragEnded(press.Now);
    if (press.Pressed) press.Pressed->Released(press.Now, false);
  }
}

void TouchRouter::Step(float seconds) {
  _now += seconds;
  if (!_presses.empty() && !App::Get<InputGuards>().IsOpen()) Cancel();
  for (auto& [finger, press] : _presses) press.Now.Held += seconds;
}
