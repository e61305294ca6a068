#include "engine/ui/input_field.h"

#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/picture.h"
#include "engine/scene/app.h"
#include "engine/scene/gate.h"

namespace {
constexpr float BlinkSeconds = 1;

bool Continues(char c) { return (static_cast<unsigned char>(c) & 0xC0) == 0x80; }

std::size_t Before(const std::string& text, std::size_t at) {
  while (at > 0 && Continues(text[--at])) {
  }
  return at;
}

std::size_t After(const std::string& text, std::size_t at) {
  if (at < text.size()) ++at;
  while (at < text.size() && Continues(text[at])) ++at;
  return at;
}
}  // namespace

InputField::~InputField() {
  if (App::CurrentOrNull() && App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().Focus(nullptr);
}

int InputField::Length() const { return TextLength(_text) + TextLength(_composing); }

void InputField::Set(std::string text) {
  _text = std::move(text);
  _cursor = _text.size();
  _composing.clear();
  Look();
}

void InputField::Focus() { App::Get<Keyboard>().Focus(this, this); }

void InputField::Released(const Touch&, bool tapped) {
  if (tapped) Focus();
}

void InputField::Hidden() {
  if (App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().Focus(nullptr);
}

// What was being composed stays.
void InputField::LoseFocus() {
  if (!_composing.empty()) Type({std::exchange(_composing, {})});
}

Rect InputField::OnScreen() const {
  const Point corner = ToScreen()({0, 0});
  return {corner.X, corner.Y, Box().W, Box().H};
}

std::string InputField::Legible(std::string_view part) const {
  if (!Secret) return std::string(part);
  std::string dots;
  for (std::size_t letters = LettersOf(part).size(); letters > 0; --letters) dots += "●";
  return dots;
}

void InputField::Look() {
  if (_composing.empty())
    text.Set(Legible(_text));
  else
    text.Set(Markup("{0}<u>{1}</u>{2}", Legible(_text.substr(0, _cursor)), Legible(_composing),
                    Legible(_text.substr(_cursor))));
  hint.Show(_text.empty() && _composing.empty());
}

void InputField::Change(std::string changed) {
  _text = std::move(changed);
  Look();
  Changed.Raise(_text);
}

void InputField::Type(const TypedText& typed) {
  if (typed.Composing) {
    _composing = typed.Text;
    return Change(_text);
  }
  _composing.clear();
  std::string taken = typed.Text;
  while (MaxLength > 0 && !taken.empty() && Length() + TextLength(taken) > MaxLength)
    taken.resize(Before(taken, taken.size()));
  std::string changed = _text;
  changed.insert(_cursor, taken);
  _cursor += taken.size();
  Change(std::move(changed));
}

bool InputField::Press(KeyEvent::Kind key) {
  if (!_composing.empty()) return true;  // the input method uses the keys
  const auto cut = [this](std::size_t from, std::size_t to) {
    std::string changed = _text;
    changed.erase(from, to - from);
    _cursor = from;
    Change(std::move(changed));
  };
  switch (key) {
    case KeyEvent::Erase:
      cut(Before(_text, _cursor), _cursor);
      break;
    case KeyEvent::Delete:
      cut(_cursor, After(_text, _cursor));
      break;
    case KeyEvent::Left:
      _cursor = Before(_text, _cursor);
      break;
    case KeyEvent::Right:
      _cursor = After(_text, _cursor);
      break;
    case KeyEvent::Home:
      _cursor = 0;
      break;
    case KeyEvent::End:
      _cursor = _text.size();
      break;
    case KeyEvent::Enter:
      if (Lines) {
        Type({"\n"});
        break;
      }
      App::Get<Keyboard>().Focus(nullptr);
      Entered.Raise();
      return false;
    case KeyEvent::Back:  // in a window it closes that too
      App::Get<Keyboard>().Focus(nullptr);
      return !App::Get<Gate>().HasFront();
    default:
      break;
  }
  return true;
}

bool InputField::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "text")
    Set(std::string(value));
  else if (name == "hint")
    hint.Set(std::string(value));
  else if (name == "lines") {
    Lines = value == "1";
    for (Node* part : {static_cast<Node*>(&text), static_cast<Node*>(&hint), &caret})
      part->Set("align", Lines ? "top left" : "left");
    text.Set("size", Lines ? "100% -" : "9999 -");
  } else if (name == "secret")
    Secret = value == "1";
  else if (name == "max")
    return ReadNumber(value, MaxLength);
  else
    return false;
  return true;
}

// Where the text before the caret ends, in a text that is broken at this width.
Point InputField::CaretPlace(float width) {
  const std::string before = Legible(_text.substr(0, _cursor) + _composing);
  const auto size = [&](std::size_t from, std::size_t to) {
    const std::string part = before.substr(from, to - from);
    return part.empty() ? Point{} : App::Get<Pictures>().Write(part, text.GetStyle(), width)->Facts.Size;
  };
  const float line = text.GetStyle().Size * text.GetStyle().LineHeight;
  const Point all = size(0, before.size());
  std::size_t start = 0;  // of the last line
  if (all.Y > line * 1.5f) {
    start = before.size();
    while (start > 0 && before[start - 1] != '\n' && size(0, Before(before, start)).Y > all.Y - line / 2)
      start = Before(before, start);
    if (start > 0 && before[start - 1] != '\n') start = Before(before, start);
  }
  return {size(start, before.size()).X, std::max(0.0f, all.Y - line)};
}

// The caret follows the text, and a text that is too long follows the caret.
void InputField::Frame(float) {
  const bool isWriting = App::Get<Keyboard>().Has(this);
  caret.Motion.Alpha = isWriting && std::fmod(App::Current().Now(), BlinkSeconds) < BlinkSeconds / 2 ? 1 : 0;
  const Rect room = caret.Parent() ? caret.Parent()->Box() : Rect{};
  const Point place = isWriting ? CaretPlace(Lines ? room.W : 0) : Point{};
  const Point beyond{std::max(0.0f, place.X + caret.Box().W - room.W),
                     std::max(0.0f, place.Y + caret.Box().H - room.H)};
  text.Motion.Offset = Point{} - beyond;
  caret.Motion.Offset = place - beyond;
}
