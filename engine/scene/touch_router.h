// Sends touches, mouse clicks and the wheel to the nodes that accept them.
#pragma once
#include <map>

#include "engine/draw/window.h"
#include "engine/scene/node.h"

class TouchRouter {
 public:
  static constexpr float QuickSeconds = 0.4f;  // the longest time between two quick taps
  void Hear(const PointerEvent& event);
  // Ends all touches without a tap. Called when input is switched off or the window loses the mouse.
  void Cancel();
  bool IsTouched() const { return !_presses.empty(); }
  bool IsOver(const Node& node) const;  // a finger is down on it and would tap it
  void Step(float seconds);             // counts how long fingers are down
  // The node that a touch at this place would press.
  static Node* At(Point place);
  // Whether a tap here is intended. The second of two quick taps is not, if the first one has closed or changed what
  // was at this place.
  bool IsMeant(Point at) const;
  // Tells that content of this node has gone. A finger that is down, or a quick second tap, was meant for that content
  // and does not count.
  void HaveGone(const Node& from);

  Signal<PointerEvent> Heard;  // all touches, also while input is off

 private:
  struct Press {
    Touch Now;
    Ref<Node> Pressed, Dragger;
    bool IsMeant = true;  // false: it will not count as a tap
  };
  void Down(const PointerEvent& event);
  void Move(Press& press, Point at);
  void Up(Press& press);
  bool FollowsTap(Point at) const;
  static Node* Find(Node& node, Point at);
  std::map<int, Press> _presses;
  // The sum of frame times. These are limited, so a slow first frame of a screen does not separate two quick taps.
  double _now = 0;
  struct {
    Ref<Node> Pressed, On;  // On: the window or screen
    Point At;
    double Began = -1, When = -1;  // Began: the first tap of a quick series; When: the last
  } _tap;
};
