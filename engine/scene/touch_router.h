// Leads fingers, the mouse and the wheel to the nodes that take them.
#pragma once
#include <map>

#include "engine/draw/window.h"
#include "engine/scene/node.h"

class TouchRouter {
 public:
  void Hear(const PointerEvent& event);
  // Ends all presses without a tap: input was switched off, or the window lost it.
  void Cancel();
  bool IsTouched() const { return !_presses.empty(); }
  bool IsOver(const Node& node) const;  // a finger that pressed it has not left it
  void Step(float seconds);             // counts how long fingers are down
  // The node that a finger at this place would press.
  static Node* At(Point place);

  Signal<PointerEvent> Heard;  // whatever fingers do, also while input is off

 private:
  struct Press {
    Touch Now;
    Ref<Node> Pressed, Dragger;
  };
  void Down(const PointerEvent& event);
  void Move(Press& press, Point at);
  void Up(Press& press);
  static Node* Find(Node& node, Point at);
  std::map<int, Press> _presses;
};
