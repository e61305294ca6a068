// The layout algorithm: how rows, columns, stacks and grids divide their space.
#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/scene/app.h"
#include "engine/scene/node.h"

namespace {
float Along(Point size, bool row) { return row ? size.X : size.Y; }
float Across(Point size, bool row) { return row ? size.Y : size.X; }
Point Make(float along, float across, bool row) { return row ? Point{along, across} : Point{across, along}; }

float Offset(Side side, float room, float size) {
  return side == Side::Center ? (room - size) / 2 : side == Side::End ? room - size : 0;
}
}  // namespace

class Arranger {
 public:
  // The size that a node needs when at most `room` is available.
  static Point Measure(Node& node, Point room) {
    const BoxRules& rules = node.Rules;
    const float across = rules.Pad.Left + rules.Pad.Right, down = rules.Pad.Top + rules.Pad.Bottom;
    const Point outer{rules.Width.In(room.X, room.X), rules.Height.In(room.Y, room.Y)};
    if (rules.Width.Is != Length::Content && rules.Height.Is != Length::Content) return outer;
    const Point inner{std::max(0.0f, outer.X - across), std::max(0.0f, outer.Y - down)};
    const Point own = node.ContentSize(inner), children = Children(node, inner);
    return {rules.Width.In(room.X, std::max(own.X, children.X) + across),
            rules.Height.In(room.Y, std::max(own.Y, children.Y) + down)};
  }

  static void Arrange(Node& node) {
    const BoxRules& rules = node.Rules;
    const Rect inner{rules.Pad.Left, rules.Pad.Top, std::max(0.0f, node._box.W - rules.Pad.Left - rules.Pad.Right),
                     std::max(0.0f, node._box.H - rules.Pad.Top - rules.Pad.Bottom)};
    Stack(Visible(node, true), {0, 0, node._box.W, node._box.H});
    switch (rules.Children) {
      case Flow::Stack:
        return Stack(Visible(node), inner);
      case Flow::Grid:
        return Grid(node, inner);
      default:
        return Line(node, inner, rules.Children == Flow::Row);
    }
  }

 private:
  static std::vector<Node*> Visible(const Node& node, bool floating = false) {
    std::vector<Node*> children;
    for (Node* child : node.Children()) {
      if (child->IsShown() && !child->IsDestroyed() && child->Rules.Floats == floating) children.push_back(child);
    }
    return children;
  }

  static Point Children(Node& node, Point room) {
    const auto children = Visible(node);
    if (children.empty()) return {};
    const BoxRules& rules = node.Rules;
    if (rules.Children == Flow::Grid) {
      const int columns = std::max(1, rules.Columns), rows = (int(children.size()) + columns - 1) / columns;
      const float width = (room.X - rules.Gap * float(columns - 1)) / float(columns);
      float height = 0;
      for (Node* child : children) height = std::max(height, Measure(*child, {width, room.Y}).Y);
      return {room.X, float(rows) * (height + rules.Gap) - rules.Gap};
    }
    const bool row = rules.Children == Flow::Row, stack = rules.Children == Flow::Stack;
    Point size;
    if (row) {  // a growing child gets only what the others leave, so its text may need more lines
      const auto lengths = Lengths(children, room, rules.Gap, true);
      float all = rules.Gap * float(children.size() - 1);
      for (std::size_t i = 0; i < children.size(); ++i) {
        const Point asked = Measure(*children[i], {lengths[i], room.Y});
        all += children[i]->Rules.Grow > 0 ? asked.X : lengths[i];
        size.Y = std::max(size.Y, asked.Y);
      }
      size.X = std::min(all, std::max(room.X, 0.0f));
      return size;
    }
    for (Node* child : children) {
      const Point asked = Measure(*child, room);
      size.X = std::max(size.X, asked.X);
      size.Y = stack ? std::max(size.Y, asked.Y) : size.Y + asked.Y;
    }
    if (!stack) size.Y += rules.Gap * float(children.size() - 1);
    return size;
  }

  // The length of each child along the row or column.
  static std::vector<float> Lengths(const std::vector<Node*>& children, Point room, float gap, bool row) {
    std::vector<float> lengths(children.size());
    float left = Along(room, row) - gap * float(children.size() - 1), shares = 0;
    for (std::size_t i = 0; i < children.size(); ++i) {
      const BoxRules& rules = children[i]->Rules;
      shares += rules.Grow;
      if (rules.Grow <= 0) left -= lengths[i] = Along(Measure(*children[i], room), row);
    }
    for (std::size_t i = 0; i < children.size(); ++i) {
      if (children[i]->Rules.Grow > 0) lengths[i] = std::max(0.0f, left) * children[i]->Rules.Grow / shares;
    }
    return lengths;
  }

  static void Line(Node& node, Rect inner, bool row) {
    const auto children = Visible(node);
    if (children.empty()) return;
    const BoxRules& rules = node.Rules;
    const Point room{inner.W, inner.H};
    const auto lengths = Lengths(children, room, rules.Gap, row);
    float all = rules.Gap * float(children.size() - 1);
    for (float length : lengths) all += length;
    float at = Offset(rules.Pack, Along(room, row), all);
    for (std::size_t i = 0; i < children.size(); ++i) {
      const BoxRules& own = children[i]->Rules;
      const Side side = row ? own.AlignY : own.AlignX;
      const Length breadth = row ? own.Height : own.Width;
      const float asked = Across(Measure(*children[i], Make(lengths[i], Across(room, row), row)), row);
      // In a column, children without a width fill the column. In a row, children are centred, and fill the row when
      // they have no height of their own.
      const bool fills = breadth.Is == Length::Content && (row ? asked <= 0 : side == Side::None);
      const float across = fills ? Across(room, row) : asked;
      const float off = Offset(side == Side::None && row ? Side::Center : side, Across(room, row), across);
      const Point place = Make(at, off, row), size = Make(lengths[i], across, row);
      children[i]->Arrange({inner.X + place.X, inner.Y + place.Y, size.X, size.Y});
      at += lengths[i] + rules.Gap;
    }
  }

  static void Stack(const std::vector<Node*>& children, Rect inner) {
    const Point room{inner.W, inner.H};
    for (Node* child : children) {
      const BoxRules& own = child->Rules;
      Point size = Measure(*child, room);
      if (own.AlignX == Side::None && own.Width.Is == Length::Content) size.X = room.X;
      if (own.AlignY == Side::None && own.Height.Is == Length::Content) size.Y = room.Y;
      child->Arrange({inner.X + Offset(own.AlignX, room.X, size.X) + own.AtX.In(room.X, 0),
                      inner.Y + Offset(own.AlignY, room.Y, size.Y) + own.AtY.In(room.Y, 0), size.X, size.Y});
    }
  }

  static void Grid(Node& node, Rect inner) {
    const auto children = Visible(node);
    const BoxRules& rules = node.Rules;
    const int columns = std::max(1, rules.Columns);
    const float width = (inner.W - rules.Gap * float(columns - 1)) / float(columns);
    float height = 0;
    for (Node* child : children) height = std::max(height, Measure(*child, {width, inner.H}).Y);
    for (std::size_t i = 0; i < children.size(); ++i) {
      const float column = float(i % columns), row = float(i / columns);
      children[i]->Arrange(
          {inner.X + column * (width + rules.Gap), inner.Y + row * (height + rules.Gap), width, height});
    }
  }
};

Point Node::SizeOf(Node& child, Point room) { return Arranger::Measure(child, room); }
void Node::ArrangeChildren() { Arranger::Arrange(*this); }

// Sets the node's box. Its children are arranged only if the size or something inside has changed.
void Node::Arrange(Rect box) {
  const Rect whole{std::round(box.X), std::round(box.Y), std::round(box.W), std::round(box.H)};
  const bool resized = whole.W != _box.W || whole.H != _box.H;
  _box = whole;
  if (!resized && !_dirty) return;
  _dirty = false;
  App::Current().CountLayout();
  ArrangeChildren();
}
