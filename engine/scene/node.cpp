#include "engine/scene/node.h"

#include <algorithm>
#include <utility>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "engine/scene/layout.h"

namespace {
bool IsStill(const Node::Moved& motion) {
  return motion.Offset == Point{} && motion.Scale == Point{1, 1} && motion.Turn == 0;
}
}  // namespace

std::optional<Node::NodeArguments>& Node::Announced() {
  thread_local std::optional<NodeArguments> next;
  return next;
}

void Node::Announce(NodeArguments arguments) { Announced() = std::move(arguments); }

Node::Node() {
  std::optional<NodeArguments> arguments = std::exchange(Announced(), std::nullopt);
  if (!arguments) return;
  _kind = arguments->Kind;
  _declaredBy = arguments->DeclaredBy;
  _name = arguments->Name.empty() ? std::string(_kind) : std::move(arguments->Name);
  _needed = arguments->Needed;
  if (arguments->Owner) arguments->Owner->_parts.push_back(this);
}

Node::~Node() {
  if (App* app = App::CurrentOrNull()) app->Forget(*this);
  for (Node* child : _children) child->_parent = nullptr;
  for (const auto& child : _owned) child->_parent = nullptr;
  Detach();
}

void Node::Attach(Node& child) {
  child.Detach();
  child._parent = this;
  _children.push_back(&child);
  Relayout();
}

Node& Node::JoinParts(Node& parent, std::string_view style) {
  parent.Attach(*this);
  App::Get<Layouts>().Build(*this);
  App::Get<Layouts>().Apply(*this, style);
  UpdateVisible();
  return *this;
}

void Node::Detach() {
  if (!_parent) return;
  std::erase(_parent->_children, this);
  _parent->Relayout();
  _parent = nullptr;
}

Node& Node::Adopt(std::unique_ptr<Node> child) {
  Node& node = *child;
  _owned.push_back(std::move(child));
  Attach(node);
  App::Get<Layouts>().Build(node);
  node.UpdateVisible();
  return node;
}

void Node::Hold(Node& member) {
  member._built = true;
  Attach(member);
}

void Node::EndSubtree() {
  EndLife();
  for (Node* child : _children) child->EndSubtree();
  for (Node* part : _parts) {
    if (!part->_placed) part->EndSubtree();
  }
}

void Node::Destroy() {
  if (IsDestroyed()) return;
  if (_visible) {
    _shown = false;
    UpdateVisible();
  }
  EndSubtree();
  App::Current().DeleteLater(*this);
}

void Node::CallDestroyed() {
  for (Node* child : std::vector(_children)) child->CallDestroyed();
  Destroyed();
}

void Node::ToFront() {
  if (!_parent) return;
  auto& all = _parent->_children;
  std::erase(all, this);
  all.push_back(this);
  _parent->Relayout();
}

void Node::ToBack() {
  if (!_parent) return;
  auto& all = _parent->_children;
  std::erase(all, this);
  all.insert(all.begin(), this);
  _parent->Relayout();
}

void Node::Show(bool on) {
  if (_shown == on) return;
  _shown = on;
  if (_parent) _parent->Relayout();
  UpdateVisible();
}

bool Node::IsVisible() const {
  for (const Node* node = this; node; node = node->_parent) {
    if (!node->_shown || node->IsDestroyed()) return false;
    if (!node->_parent) return node == &App::Current().Root();
  }
  return false;
}

// Calls Hidden, Shown or FirstShown in the subtree where the visibility has changed, parents first.
void Node::UpdateVisible() {
  if (!_built) return;
  const bool parent = _parent ? _parent->_visible : this == &App::Current().Root();
  const bool visible = _shown && parent && !IsDestroyed();
  if (visible == _visible) return;
  _visible = visible;
  if (!visible)
    Hidden();
  else if (std::exchange(_wasVisible, true))
    Shown();
  else
    FirstShown();
  for (std::size_t i = 0; i < _children.size(); ++i) _children[i]->UpdateVisible();
}

Task<> Node::Tween(float seconds, Ease ease, std::function<void(float)> change, Clock clock) {
  change(At(ease, 0));
  for (float past = 0; past < seconds;) {
    co_await Frames(1);
    const float step = App::Current().FrameSeconds();
    past += clock == Clock::Game ? step * TimeScale() : step;
    change(At(ease, std::min(past / seconds, 1.0f)));
  }
}

Task<> Node::FadeTo(float alpha, float seconds, Clock clock) {
  const float from = Motion.Alpha;
  co_await Tween(
      seconds, Ease::Linear, [this, from, alpha](float t) { Motion.Alpha = from + (alpha - from) * t; }, clock);
}

Task<> Node::ScaleTo(float scale, float seconds, Ease ease, Clock clock) {
  const float from = Motion.Scale.X;
  co_await Tween(
      seconds, ease,
      [this, from, scale](float t) {
        const float now = from + (scale - from) * t;
        Motion.Scale = {now, now};
      },
      clock);
}

float Node::TimeScale() const {
  float scale = 1;
  for (const Node* node = this; node; node = node->_parent) scale *= node->_timeScale;
  return scale;
}

Matrix Node::ToParent() const {
  const Matrix place = Matrix::Move(_box.X + Motion.Offset.X, _box.Y + Motion.Offset.Y);
  if (Motion.Scale == Point{1, 1} && Motion.Turn == 0) return place;
  const float x = _box.W * Motion.Pivot.X, y = _box.H * Motion.Pivot.Y;
  return place * Matrix::Move(x, y) * Matrix::Turn(Motion.Turn) * Matrix::Scale(Motion.Scale.X, Motion.Scale.Y) *
         Matrix::Move(-x, -y);
}

Matrix Node::ToScreen() const {
  Matrix all;
  for (const Node* node = this; node; node = node->_parent) all = node->ToParent() * all;
  return all;
}

Rect Node::BoxOnScreen() const {
  const Matrix to = ToScreen();
  const Point corners[] = {to({0, 0}), to({_box.W, 0}), to({0, _box.H}), to({_box.W, _box.H})};
  const auto [left, right] = std::ranges::minmax(corners, {}, &Point::X);
  const auto [top, bottom] = std::ranges::minmax(corners, {}, &Point::Y);
  return {left.X, top.Y, right.X - left.X, bottom.Y - top.Y};
}

void Node::Relayout() {
  for (Node* node = this; node && !node->_dirty; node = node->_parent) node->_dirty = true;
}

void Node::Set(std::string_view attribute, std::string_view value) {
  App::Get<Layouts>().SetAttribute(*this, attribute, value);
}

void Node::Back(std::string address) {
  if (address == _back) return;
  _back = std::move(address);
  _backPicture = {};
  _backSize = {};
}

void Node::Reset() {
  EndTasks();
  Motion = _rest;
  Recycled();
  for (Node* child : std::vector(_children)) {
    if (child->_hides) child->Hide();
    child->Reset();
  }
}

void Node::CallFrame(float seconds, bool late) {
  if (!_visible) return;
  seconds *= _timeScale;
  if (late)
    LateFrame();
  else
    Frame(seconds);
  for (std::size_t i = 0; i < _children.size(); ++i) _children[i]->CallFrame(seconds, late);
}

void Node::Render(Painter& painter) {
  if (!_visible || Motion.Alpha <= 0) return;
  painter.Push(IsStill(Motion) ? Matrix::Move(_box.X, _box.Y) : ToParent(), Motion.Alpha);
  if (Clips()) painter.PushClip({0, 0, _box.W, _box.H});
  if (!_back.empty()) {
    const Point size{_box.W, _box.H};
    if (std::exchange(_backSize, size) != size) {
      Pictures& pictures = App::Get<Pictures>();
      const PicturePtr plain = pictures.Load(_back);
      _backPicture.Load(plain && plain->Facts.Inset <= 0 ? pictures.Load(_back, size) : plain);
    }
    _backPicture.Draw(painter, {0, 0, _box.W, _box.H});
  }
  Draw(painter);
  for (std::size_t i = 0; i < _children.size(); ++i) _children[i]->Render(painter);
  DrawOver(painter);
  if (Clips()) painter.Pop();
  painter.Pop();
}
