#include "engine/ui/input_field.h"

#include <charconv>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"

namespace {
constexpr Color CursorColor = Color::Hex(0xF0962A);
constexpr float CursorWidth = 3, BlinkSeconds = 1;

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

int InputField::Length() const { return TextLength(_text); }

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

void InputField::LoseFocus() {
  _composing.clear();
  Look();
}

Rect InputField::OnScreen() const {
  const Point corner = ToScreen()({0, 0});
  return {corner.X, corner.Y, Box().W, Box().H};
}

void InputField::Look() {
  std::string shown = _text;
  shown.insert(_cursor, _composing);
  text.Set(shown);
  hint.Show(shown.empty());
}

void InputField::Change(std::string changed) {
  _text = std::move(changed);
  Look();
  Changed.Raise(_text);
}

void InputField::Type(const TypedText& typed) {
  if (typed.Composing) {
    _composing = typed.Text;
    return Look();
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

void InputField::Press(KeyEvent::Kind key) {
  if (!_composing.empty()) return;  // the input method uses the keys
  const auto cut = [this](std::size_t from, std::size_t to) {
    std::string changed = _text;
    changed.erase(from, to - from);
    _cursor = from;
    Change(std::move(changed));
  };
  switch (key) {
    case KeyEvent::Erase:
      return cut(Before(_text, _cursor), _cursor);
    case KeyEvent::Delete:
      return cut(_cursor, After(_text, _cursor));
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
      if (Lines) return Type({"\n"});
      Entered.Raise();
      return App::Get<Keyboard>().Focus(nullptr);
    case KeyEvent::Back:
      return App::Get<Keyboard>().Focus(nullptr);
    default:
      break;
  }
}

bool InputField::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "text")
    Set(std::string(value));
  else if (name == "hint")
    hint.Set(std::string(value));
  else if (name == "lines")
    Lines = value == "1";
  else if (name == "max")
    return std::from_chars(value.data(), value.data() + value.size(), MaxLength).ec == std::errc();
  else
    return false;
  return true;
}

void InputField::DrawOver(Painter& painter) {
  if (!App::Get<Keyboard>().Has(this) || std::fmod(App::Current().Now(), BlinkSeconds) > BlinkSeconds / 2) return;
  const std::string before = _text.substr(0, _cursor) + _composing;
  const Point size = App::Get<Pictures>().Write(before, text.GetStyle(), Lines ? text.Box().W : 0)->Facts.Size;
  const float line = text.GetStyle().Size * text.GetStyle().LineHeight;
  const Point at = text.Box().W > 0 ? Point{text.Box().X, text.Box().Y + (text.Box().H - line) / 2} : Point{};
  painter.Fill({at.X + (before.empty() ? 0 : size.X), at.Y, CursorWidth, line}, CursorColor);
}
