// Keys and typed text go to the field that has the focus; what it leaves of "back" and "enter" goes to the screen.
#pragma once
#include "engine/base/signal.h"
#include "engine/draw/window.h"
#include "engine/scene/ref.h"

// What can be written in.
class Typing {
 public:
  virtual ~Typing() = default;
  virtual void Type(const TypedText& text) = 0;
  virtual bool Press(KeyEvent::Kind key) = 0;  // false: others may use the key too
  virtual void LoseFocus() = 0;
  virtual Rect OnScreen() const = 0;  // the input method opens beside it
};

class Keyboard {
 public:
  void Hear(const WindowInput& input);
  // Gives the focus to a field (an Owner that outlives it is `life`), or to none.
  void Focus(Typing* field, const Owner* life = nullptr);
  bool Has(const Typing* field) const { return Current() == field; }

  Signal<> Back, Enter;  // the keys that go back and confirm, while input is on
  Signal<KeyPress>
      Pressed;  // every key that goes down or up, while nobody writes; those that go up also while input is off

 private:
  Typing* Current() const { return _life && !_life->Over() ? _field : nullptr; }
  Typing* _field = nullptr;
  std::optional<Life> _life;
};
