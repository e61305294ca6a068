#include "engine/ui/keyboard.h"

#include "engine/scene/app.h"
#include "engine/scene/gate.h"

void Keyboard::Hear(const WindowInput& input) {
  for (const TypedText& text : input.Typed) {
    if (Typing* field = Current()) field->Type(text);
  }
  for (const KeyPress& press : input.Presses) {
    if (!press.Down || (!Current() && App::Get<Gate>().IsOpen())) Pressed.Raise(press);
  }
  for (const KeyEvent& key : input.Keys) {
    Typing* field = Current();
    if ((field && field->Press(key.What)) || !App::Get<Gate>().IsOpen()) continue;
    if (key.What == KeyEvent::Back) Back.Raise();
    if (key.What == KeyEvent::Enter) Enter.Raise();
  }
}

void Keyboard::Focus(Typing* field, const Owner* life) {
  Typing* before = Current();
  if (before == field) return;
  _field = field;
  _life.reset();
  if (field && life) _life = life->Alive();
  if (before) before->LoseFocus();
  if (Window* window = App::Current().GetWindow())
    window->TakeText(field != nullptr, field ? field->OnScreen() : Rect{});
}
