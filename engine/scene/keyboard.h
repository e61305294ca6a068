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
  virtual bool Press(const KeyEvent& key) = 0;  // false: others may use the key too
  virtual std::string Settle() = 0;             // what is being composed becomes part of the text; gives it
  virtual Rect OnScreen() const = 0;            // the input method opens beside it; empty: only keys are heard
};

class Keyboard {
 public:
  void Hear(const InputEvent& event);
  // Gives the focus to a field (an Owner that outlives it is `life`), or to none. It hears nothing while a window that
  // opened later is open, and goes on when that has closed.
  void Focus(Typing* field, const Owner* life = nullptr);
  void Settle();  // what is being composed becomes part of the text, as if the player had confirmed it
  // The input method begins anew. Some still send what they were composing as finished, which is not heard then.
  void Renew(std::string composed);
  bool Has(const Typing* field) const { return Current() == field; }

  Signal<> Back, Enter;  // the keys that go back and confirm, while input is on
  Signal<> Away;         // another window has the keyboard from now on
  Signal<KeyPress>
      Pressed;  // every key that goes down or up, while nobody writes; those that go up also while input is off

 private:
  Typing* Current() const { return _life && !_life->Over() ? _field : nullptr; }
  Typing* Listener();
  Typing* _field = nullptr;
  int _since = 0;         // a number among the guards and windows
  std::string _composed;  // that the input method may still send
  std::optional<LifetimeFlag> _life;
};
