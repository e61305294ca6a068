#include "engine/scene/keyboard.h"

#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/touch_router.h"

KeyboardTarget* Keyboard::Listener() {
  KeyboardTarget* field = Current();
  if (!field || !App::Get<InputGuards>().IsBehindWindow(_since)) return field;
  FinishComposing();
  return nullptr;
}

void Keyboard::Hear(const InputEvent& event) {
  KeyboardTarget* field = Listener();
  const InputGuards& guards = App::Get<InputGuards>();
  if (const auto* text = std::get_if<TypedText>(&event)) {
    const bool goesOn = !text->Composing || !text->Text.empty();
    const std::string composed = goesOn ? std::exchange(_composed, {}) : "";
    if (field && (text->Composing || composed.empty() || text->Text != composed)) field->Type(*text);
  } else if (const auto* press = std::get_if<KeyPress>(&event)) {
    if (press->Down) _composed.clear();
    if (!press->Down || (!field && guards.IsOpen())) Pressed.Raise(*press);
  } else if (const auto* key = std::get_if<KeyEvent>(&event)) {
    if (key->What == KeyEvent::Away) {
      App::Get<TouchRouter>().Cancel();  // the finger may be lifted over the other window, which then gets the event
      return FinishComposing(), Away.Raise();
    }
    if ((field && field->Press(*key)) || !guards.IsOpen()) return;
    if (key->What == KeyEvent::Back) Back.Raise();
    if (key->What == KeyEvent::Enter) Enter.Raise();
  }
}

void Keyboard::Focus(KeyboardTarget* field, const Owner* life) {
  KeyboardTarget* before = Current();
  _since = App::Get<InputGuards>().Next();
  if (before == field) return;
  _field = field;
  _life.reset();
  if (field && life) _life = life->Alive();
  RestartInput(before ? before->FinishComposing() : "");
}

void Keyboard::FinishComposing() {
  KeyboardTarget* field = Current();
  if (std::string composed = field ? field->FinishComposing() : ""; !composed.empty())
    RestartInput(std::move(composed));
}

void Keyboard::RestartInput(std::string composed) {
  if (!composed.empty()) _composed = std::move(composed);
  const KeyboardTarget* field = Current();
  const Rect place = field ? field->OnScreen() : Rect{};
  if (Window* window = App::Current().GetWindow()) window->TakeText(place.W > 0, place);
}
