#include "engine/ui/input_field.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/base/letters.h"
#include "engine/draw/painter.h"
#include "engine/draw/text_block.h"
#include "engine/scene/app.h"
#include "engine/scene/input_guards.h"
#include "engine/scene/touch_router.h"

namespace {

constexpr float BlinkSeconds = 1, WheelUnits = 60;
constexpr Color Marker = Color::Hex(0xF0962A, 0.3f);  // behind the selection

void Collect(Node& node, std::vector<InputField*>& fields) {
  if (!node.IsShown()) return;
  if (auto* field = dynamic_cast<InputField*>(&node); field && TouchRouter::At(field->BoxOnScreen().Center()) == field)
    fields.push_back(field);
  for (Node* child : node.Children()) Collect(*child, fields);
}

// All fields that a finger could reach, in layout order: those of the front window.
std::vector<InputField*> Reachable() {
  std::vector<InputField*> fields;
  Collect(App::Current().Root(), fields);
  return fields;
}

}  // namespace

InputField::InputField() = default;
InputField::~InputField() {
  if (App::CurrentOrNull() && App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().Focus(nullptr);
}

// A button acts on the complete text, so text that is being composed is confirmed before the button gets its tap.
void InputField::Created() {
  App::Get<TouchRouter>().Heard.Listen(this, [this](const PointerEvent& event) {
    if (event.What == PointerEvent::Down && App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().FinishComposing();
  });
}

int InputField::Length() const { return TextLength(_text) + TextLength(_composing.Text); }

// Text that is being composed belongs to the input method, and stays in the field.
void InputField::Set(std::string text) {
  _text = std::move(text);
  _caret = _anchor = _text.size();
  Look();
}

void InputField::Focus() { App::Get<Keyboard>().Focus(this, this); }

// A second tap at the same place selects the word.
void InputField::Pressed(const Touch& touch) {
  Focus();
  const std::size_t place = PlaceAt(touch.At);
  const double before = std::exchange(_pressedAt, App::Current().Now());
  if (_pressedAt - before > TouchRouter::QuickSeconds || place != _caret) return MoveTo(place, false);
  const auto [from, to] = Block().WordAt(SeenAt(place));
  MoveTo(PlaceOf(from), false);
  MoveTo(PlaceOf(to), true);
}

void InputField::Dragged(const Touch& touch) { MoveTo(PlaceAt(touch.At), true); }

void InputField::Hidden() {
  if (App::Get<Keyboard>().Has(this)) App::Get<Keyboard>().Focus(nullptr);
}

std::string InputField::FinishComposing() {
  refusal.Hide();
  std::string composed = std::exchange(_composing, {}).Text;
  if (!composed.empty()) Type({composed});
  return composed;
}

Rect InputField::OnScreen() const {
  const Point corner = ToScreen()({0, 0});
  return {corner.X, corner.Y, Box().W, Box().H};
}

std::string InputField::Seen(std::string_view part) const {
  if (!Secret) return std::string(part);
  std::string dots;
  for (std::size_t letters = part.size(); letters > 0; --letters) dots += "●";
  return dots;
}

const TextBlock& InputField::Block() {
  const float width = Lines && caret.Parent() ? caret.Parent()->Box().W : 0;
  if (_block && width == _width) return *_block;
  TextStyle style = text.GetStyle();
  style.Markup = false;
  const std::string whole = Seen(_text.substr(0, _caret)) + _composing.Text + Seen(_text.substr(_caret));
  _block = std::make_unique<TextBlock>(whole, style, _width = width);
  return *_block;
}

void InputField::Look() {
  _block = nullptr;
  if (_composing.Text.empty())
    text.Set(Seen(_text));
  else
    text.Set(Markup("{0}<u>{1}</u>{2}", _text.substr(0, _caret), _composing.Text, _text.substr(_caret)));
  hint.Show(_text.empty() && _composing.Text.empty());
}

// Pasted text may contain line ends. In a field of one line they become blanks.
std::string InputField::Taken(std::string_view typed) {
  const bool isPlain = Narrow || Secret;
  std::string taken;
  bool breaks = false;
  for (const std::string_view letter : LettersOf(isPlain ? HalfWidth(typed) : std::string(typed))) {
    if (letter == "\t" || (letter == "\n" && !Lines)) {
      breaks = true;
    } else if (Secret && letter.size() > 1) {
      refusal.Show();
    } else if (letter == "\n" || !(IsHidden(letter) || (isPlain && IsBlank(letter)))) {
      if (std::exchange(breaks, false) && !taken.empty() && !isPlain) taken += ' ';
      taken += letter;
    }
  }
  return Capital ? ToUpper(std::move(taken)) : taken;
}

void InputField::Replace(std::string_view typed) {
  const auto [from, to] = Selected();
  int room = MaxLength - TextLength(_text) + TextLength(std::string_view(_text).substr(from, to - from));
  std::size_t length = 0;
  for (const std::string_view letter : LettersOf(typed)) {
    if ((room -= TextLength(letter)) < 0) break;
    length += letter.size();
  }
  _text.replace(from, to - from, typed.substr(0, length));
  _caret = _anchor = from + length;
  Look();
  Changed.Raise(_text);
}

void InputField::Type(const TypedText& typed) {
  if (Secret && typed.Composing) {  // the input method would show the letters beside the field, and remember them
    if (typed.Text.empty()) return;
    refusal.Show();
    return App::Get<Keyboard>().RestartInput(typed.Text);
  }
  if (typed.Composing && typed.Text.empty() && _composing.Text.empty()) return;
  refusal.Hide();
  _composing = typed.Composing ? typed : TypedText{};
  if (!typed.Composing || (_caret != _anchor && !typed.Text.empty()))
    return Replace(typed.Composing ? "" : Taken(typed.Text));
  Look();
  Changed.Raise(_text);
}

void InputField::MoveTo(std::size_t place, bool selects) {
  _caret = place;
  if (!selects) _anchor = place;
}

std::size_t InputField::PlaceAt(Point onScreen) {
  return PlaceOf(Block().Nearest(text.ToScreen().Inverse()(onScreen)));
}

std::size_t InputField::PlaceAfter(const KeyEvent& key) {
  const TextBlock& block = Block();
  const std::size_t here = SeenAt(_caret);
  const Rect at = block.CaretAt(here);
  const auto [from, to] = Selected();
  const bool leaves = from != to && !key.Shift;
  const auto inLine = [&](float x, float lines) { return PlaceOf(block.Nearest({x, at.Y + at.H * (0.5f + lines)})); };
  constexpr float farRight = 1e5;
  switch (key.What) {
    case KeyEvent::Left:
      return leaves ? from : PlaceOf(block.Next(here, -1));
    case KeyEvent::Right:
      return leaves ? to : PlaceOf(block.Next(here, 1));
    case KeyEvent::Home:
      return inLine(-1, 0);
    case KeyEvent::End:
      return inLine(farRight, 0);
    case KeyEvent::Up:
      return at.Y < 1 ? 0 : inLine(at.X, -1);
    default:
      return at.Y + at.H * 1.5f > block.Size().Y ? _text.size() : inLine(at.X, 1);
  }
}

void InputField::Copy() const {
  const auto [from, to] = Selected();
  Window* window = App::Current().GetWindow();
  if (window && from != to && !Secret) window->SetClipboard(_text.substr(from, to - from));
}

// Moves on to the next field that is empty. False when there is none: the form is complete.
bool InputField::Enter() {
  const std::vector<InputField*> fields = Reachable();
  const auto next = std::find_if(std::ranges::find(fields, this), fields.end(),
                                 [this](InputField* field) { return field != this && field->_text.empty(); });
  if (next == fields.end() || _text.empty()) return Entered.Raise(), false;
  (*next)->Focus();
  return true;
}

bool InputField::Press(const KeyEvent& key) {
  if (!_composing.Text.empty()) return true;  // the input method uses the keys
  switch (key.What) {
    case KeyEvent::Enter:
      if (!Lines) return Enter();
      Type({"\n"});
      break;
    case KeyEvent::Back:  // in a window it closes that, too, unless a long text would be lost
      App::Get<Keyboard>().Focus(nullptr);
      return !App::Get<InputGuards>().HasModal() || (Lines && !_text.empty());
    case KeyEvent::Tab: {
      const std::vector<InputField*> fields = Reachable();
      const auto here = std::ranges::find(fields, this);
      if (here == fields.end()) break;
      const std::size_t count = fields.size();
      fields[(std::size_t(here - fields.begin()) + (key.Shift ? count - 1 : 1)) % count]->Focus();
      break;
    }
    case KeyEvent::Erase:
    case KeyEvent::Delete:
      if (_caret == _anchor) _anchor = PlaceOf(Block().Next(SeenAt(_caret), key.What == KeyEvent::Erase ? -1 : 1));
      Replace("");
      break;
    case KeyEvent::All:
      _anchor = 0;
      _caret = _text.size();
      break;
    case KeyEvent::Copy:
      Copy();
      break;
    case KeyEvent::Cut:
      Copy();
      if (!Secret) Replace("");
      break;
    case KeyEvent::Paste:
    case KeyEvent::Away:
      break;
    default:
      MoveTo(PlaceAfter(key), key.Shift);
  }
  return true;
}

bool InputField::SetAttribute(std::string_view name, std::string_view value) {
  const bool on = value == "1";
  if (name == "text")
    Set(std::string(value));
  else if (name == "hint")
    hint.Set(std::string(value));
  else if (name == "lines") {
    Lines = on;
    for (Node* part : {static_cast<Node*>(&text), static_cast<Node*>(&hint), &caret})
      part->Set("align", Lines ? "top left" : "left");
    text.Set("size", Lines ? "100% -" : "9999 -");
  } else if (name == "secret")
    Secret = on;
  else if (name == "id")
    Narrow = Capital = on;
  else if (name == "mail")
    Narrow = on;
  else if (name == "max")
    return ReadNumber(value, MaxLength);
  else
    return false;
  return true;
}

// Positions in the displayed text: the caret, and the selection or the part that the input method is converting.
InputField::Marks InputField::Marked() const {
  const auto [from, to] = Selected();
  if (_composing.Text.empty()) return {SeenAt(_caret), SeenAt(from), SeenAt(to)};
  const std::vector<std::string_view> letters = LettersOf(_composing.Text);
  const auto after = [&](int count) {
    const auto end = std::min(letters.size(), std::size_t(std::max(count, 0)));
    return _caret +
           std::size_t(end < letters.size() ? letters[end].data() - _composing.Text.data() : _composing.Text.size());
  };
  if (_composing.Caret < 0) return {after(int(letters.size())), 0, 0};
  return {after(_composing.Caret), after(_composing.Caret), after(_composing.Caret + std::max(_composing.Chosen, 0))};
}

// Scrolls a text that is too long so that the caret is visible, whenever the caret has moved.
void InputField::Frame(float) {
  const bool isWriting = App::Get<Keyboard>().Has(this);
  caret.Motion.Alpha = isWriting && std::fmod(App::Current().Now(), BlinkSeconds) < BlinkSeconds / 2 ? 1 : 0;
  Rect at;
  if (isWriting || Lines) {
    const Rect room = caret.Parent() ? caret.Parent()->Box() : Rect{};
    const auto follow = [](float scroll, float place, float room) { return std::clamp(scroll, place - room, place); };
    const float width = std::max(0.0f, room.W - caret.Box().W), height = std::max(0.0f, room.H - caret.Box().H);
    at = Block().CaretAt(Marked().Caret);
    if (isWriting && at != std::exchange(_caretAt, at)) {
      _scroll = {follow(_scroll.X, at.X, width), follow(_scroll.Y, at.Y, height)};
    }
    _scroll.X = std::clamp(_scroll.X, 0.0f, std::max(0.0f, Block().Size().X - width));
    _scroll.Y = std::clamp(_scroll.Y, 0.0f, std::max(0.0f, Block().Size().Y - room.H));
  } else {
    _scroll = {};
  }
  text.Motion.Offset = Point{} - _scroll;
  caret.Motion.Offset = Point{at.X, at.Y} - _scroll;
}

bool InputField::Wheel(float turn) {
  if (Lines) _scroll.Y -= turn * WheelUnits;
  return Lines;
}

void InputField::Draw(Painter& painter) {
  const auto [place, from, to] = Marked();
  if (from == to || !App::Get<Keyboard>().Has(this)) return;
  painter.PushClip(caret.Parent() ? caret.Parent()->Box() : Rect{});
  painter.Push(ToScreen().Inverse() * text.ToScreen());
  for (const Rect& box : Block().Behind(from, to)) painter.Fill(box, Marker);
  painter.Pop();
  painter.Pop();
}
