// Leads fingers, the mouse and the wheel to the nodes that take them.
#pragma once
#include <map>

#include "engine/draw/window.h"
#include "engine/scene/node.h"

class TouchRouter {
 public:
  static constexpr float QuickSeconds = 0.4f;  // within which the second of two quick taps comes
  void Hear(const PointerEvent& event);
  // Ends all presses without a tap: input was switched off, or the window lost it.
  void Cancel();
  bool IsTouched() const { return !_presses.empty(); }
  bool IsOver(const Node& node) const;  // a finger that pressed it, and meant it, has not left it
  void Step(float seconds);             // counts how long fingers are down
  // The node that a finger at this place would press.
  static Node* At(Point place);
  // False right after a tap there on another window or screen, or on something that has gone since: the second of two
  // quick taps was meant for that one.
  bool IsMeant(Point at) const;
  void HaveGone(const Node& from);  // some of what lay there

  Signal<PointerEvent> Heard;  // whatever fingers do, also while input is off

 private:
  struct Press {
    Touch Now;
    Ref<Node> Pressed, Dragger;
    bool IsMeant = true;  // else it is no tap
  };
  void Down(const PointerEvent& event);
  void Move(Press& press, Point at);
  void Up(Press& press);
  bool FollowsTap(Point at) const;
  static Node* Find(Node& node, Point at);
  std::map<int, Press> _presses;
  double _now = 0;  // a frame that takes long, as the first one of a screen may, parts no two quick taps
  struct {
    Ref<Node> Pressed, On;  // the latter: the window or screen
    Point At;
    double Began = -1, When = -1;  // the last of those that followed it quickly
  } _tap;
};
