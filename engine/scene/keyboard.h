// Sends keys and typed text to the field that has the focus. "Back" and "enter" go to the screen when the field does
// not use them.
#pragma once
#include "engine/base/signal.h"
#include "engine/draw/window.h"
#include "engine/scene/ref.h"

// An object that can have the keyboard focus, such as a text field.
class KeyboardTarget {
 public:
  virtual ~KeyboardTarget() = default;
  virtual void Type(const TypedText& text) = 0;
  virtual bool Press(const KeyEvent& key) = 0;  // true: the key was used, and the screen does not get it
  virtual std::string FinishComposing() = 0;    // confirms text that is being composed, and returns it
  virtual Rect OnScreen() const = 0;  // the input method opens beside this box; empty: no text input, only keys
};

class Keyboard {
 public:
  void Hear(const InputEvent& event);
  // Gives the focus to a field, or to none with null. `life` is an Owner that contains the field. The field gets
  // nothing while a window that opened later is open, and continues when that has closed.
  void Focus(KeyboardTarget* field, const Owner* life = nullptr);
  void FinishComposing();  // Confirms text that is being composed, as if the player had done so.
  // Restarts the input method. Some then send the composed text once more as finished; that copy is ignored.
  void RestartInput(std::string composed);
  bool Has(const KeyboardTarget* field) const { return Current() == field; }

  Signal<> Back, Enter;  // pressed while input is on, and not used by a field
  Signal<> Away;         // the window has lost the keyboard to another one
  // Every key that goes down or up while no field has the focus. While input is off, only those that go up.
  Signal<KeyPress> Pressed;

 private:
  KeyboardTarget* Current() const { return _life && !_life->Over() ? _field : nullptr; }
  KeyboardTarget* Listener();
  KeyboardTarget* _field = nullptr;
  int _since = 0;         // InputGuards number, to compare with windows that open later
  std::string _composed;  // text that the input method may send once more
  std::optional<LifetimeFlag> _life;
};
