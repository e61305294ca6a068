// A half of the battle screen. Recognises taps, presses and flicks, one for each step of the battle.
#pragma once
#include "engine/scene/parts.h"

class TapArea : public Node {
 public:
  enum class Gesture { None, Tap, Press, Release, FlickLeft, FlickRight };
  float PressedThreshold = 0.14f;  // seconds until holding counts as a press
  float PressLimitTime = 0;        // after which it ends by itself; 0: never

  void Push(bool down);  // by a key
  bool IsPressed() const { return _isPressed; }
  float Held() const { return _held; }  // seconds

  // A press is told at each step as long as it lasts.
  Gesture Next(float seconds);

 protected:
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point) const override { return true; }
  void Pressed(const Touch& touch) override;
  void Dragged(const Touch& touch) override;
  void Released(const Touch& touch, bool tapped) override;

 private:
  Gesture _ended = Gesture::None;  // by a finger that has left, or flicked
  bool _isPressed = false, _isReported = false;
  float _held = 0, _way = 0;
};
