#include "engine/scene/keyboard.h"

#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/touch_router.h"

Typing* Keyboard::Listener() {
  Typing* field = Current();
  if (!field || !App::Get<InputGuards>().IsBehindWindow(_since)) return field;
  Settle();
  return nullptr;
}

void Keyboard::Hear(const InputEvent& event) {
  Typing* field = Listener();
  const InputGuards& gate = App::Get<InputGuards>();
  if (const auto* text = std::get_if<TypedText>(&event)) {
    const bool goesOn = !text->Composing || !text->Text.empty();
    const std::string composed = goesOn ? std::exchange(_composed, {}) : "";
    if (field && (text->Composing || composed.empty() || text->Text != composed)) field->Type(*text);
  } else if (const auto* press = std::get_if<KeyPress>(&event)) {
    if (press->Down) _composed.clear();
    if (!press->Down || (!field && gate.IsOpen())) Pressed.Raise(*press);
  } else if (const auto* key = std::get_if<KeyEvent>(&event)) {
    if (key->What == KeyEvent::Away) {
      App::Get<TouchRouter>().Cancel();  // the finger may be lifted over the other window, which then gets the event
      return Settle(), Away.Raise();
    }
    if ((field && field->Press(*key)) || !gate.IsOpen()) return;
    if (key->What == KeyEvent::Back) Back.Raise();
    if (key->What == KeyEvent::Enter) Enter.Raise();
  }
}

void Keyboard::Focus(Typing* field, const Owner* life) {
  Typing* before = Current();
  _since = App::Get<InputGuards>().Next();
  if (before == field) return;
  _field = field;
  _life.reset();
  if (field && life) _life = life->Alive();
  Renew(before ? before->Settle() : "");
}

void Keyboard::Settle() {
  Typing* field = Current();
  if (std::string composed = field ? field->Settle() : ""; !composed.empty()) Renew(std::move(composed));
}

void Keyboard::Renew(std::string composed) {
  if (!composed.empty()) _composed = std::move(composed);
  const Typing* field = Current();
  const Rect place = field ? field->OnScreen() : Rect{};
  if (Window* window = App::Current().GetWindow()) window->TakeText(place.W > 0, place);
}
