#include "engine/draw/sdl_input.h"

#include <algorithm>

namespace {

struct KeyRow {
  SDL_Keycode Key;
  KeyEvent::Kind What;
  bool Control, Repeats;
};
constexpr KeyRow Keys[] = {
    {SDLK_ESCAPE, KeyEvent::Back, false, false},    {SDLK_AC_BACK, KeyEvent::Back, false, false},
    {SDLK_RETURN, KeyEvent::Enter, false, false},   {SDLK_KP_ENTER, KeyEvent::Enter, false, false},
    {SDLK_BACKSPACE, KeyEvent::Erase, false, true}, {SDLK_DELETE, KeyEvent::Delete, false, true},
    {SDLK_LEFT, KeyEvent::Left, false, true},       {SDLK_RIGHT, KeyEvent::Right, false, true},
    {SDLK_UP, KeyEvent::Up, false, true},           {SDLK_DOWN, KeyEvent::Down, false, true},
    {SDLK_HOME, KeyEvent::Home, false, false},      {SDLK_END, KeyEvent::End, false, false},
    {SDLK_TAB, KeyEvent::Tab, false, false},        {SDLK_a, KeyEvent::All, true, false},
    {SDLK_x, KeyEvent::Cut, true, false},           {SDLK_c, KeyEvent::Copy, true, false},
    {SDLK_v, KeyEvent::Paste, true, true},
};

// Keyboards for Cyrillic, Greek or Hebrew have none of our letters. There the key at the same place counts.
SDL_Keycode KeyOf(const SDL_Keysym& key) {
  const bool isLetter = key.scancode >= SDL_SCANCODE_A && key.scancode <= SDL_SCANCODE_Z;
  const bool isForeign = key.sym > 0xFF && !(key.sym & SDLK_SCANCODE_MASK);
  return isLetter && isForeign ? SDLK_a + (key.scancode - SDL_SCANCODE_A) : key.sym;
}

// The id of the event's window. 0 when the event belongs to none.
Uint32 WindowOf(const SDL_Event& event) {
  switch (event.type) {
    case SDL_WINDOWEVENT:
      return event.window.windowID;
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return event.key.windowID;
    case SDL_TEXTINPUT:
      return event.text.windowID;
    case SDL_TEXTEDITING:
      return event.edit.windowID;
    case SDL_TEXTEDITING_EXT:
      return event.editExt.windowID;
    case SDL_MOUSEMOTION:
      return event.motion.windowID;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      return event.button.windowID;
    case SDL_MOUSEWHEEL:
      return event.wheel.windowID;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      return event.tfinger.windowID;
    default:
      return 0;
  }
}

struct Catch {
  Uint32 Window;
  std::vector<SDL_Event> Events;
};
int SDLCALL LeaveToOthers(void* data, SDL_Event* event) {
  auto& caught = *static_cast<Catch*>(data);
  const Uint32 window = WindowOf(*event);
  if (window != 0 && window != caught.Window) return 1;
  caught.Events.push_back(*event);
  return 0;
}

}  // namespace

WindowInput SdlInput::Poll(Point size) {
  _size = size;
  SDL_PumpEvents();
  Catch caught{SDL_GetWindowID(_window), {}};
  SDL_FilterEvents(LeaveToOthers, &caught);
  WindowInput input;
  for (const SDL_Event& event : caught.Events) Take(event, input);
  const auto typed = [](const InputEvent& event) { return std::get_if<TypedText>(&event); };
  // SDL reports the end of a composition after the click that caused it. The text has to come first.
  if (_isComposing) std::ranges::stable_partition(input.Events, typed);
  for (const InputEvent& event : input.Events) {
    if (const TypedText* text = typed(event)) _isComposing = text->Composing && !text->Text.empty();
  }
  return input;
}

Point SdlInput::Place(int x, int y) const {
  int width = 1, height = 1;
  SDL_GetWindowSize(_window, &width, &height);
  return {float(x) * _size.X / float(std::max(width, 1)), float(y) * _size.Y / float(std::max(height, 1))};
}

void SdlInput::TakeFinger(const SDL_TouchFingerEvent& finger, WindowInput& input) {
  auto known = std::ranges::find(_fingers, finger.fingerId, &std::pair<SDL_FingerID, int>::first);
  if (known == _fingers.end()) {
    if (finger.type != SDL_FINGERDOWN) return;
    int pointer = 1;
    while (std::ranges::find(_fingers, pointer, &std::pair<SDL_FingerID, int>::second) != _fingers.end()) ++pointer;
    known = _fingers.insert(known, {finger.fingerId, pointer});
  }
  const auto what = finger.type == SDL_FINGERDOWN ? PointerEvent::Down
                    : finger.type == SDL_FINGERUP ? PointerEvent::Up
                                                  : PointerEvent::Move;
  input.Events.push_back(PointerEvent{what, {finger.x * _size.X, finger.y * _size.Y}, known->second});
  if (finger.type == SDL_FINGERUP) _fingers.erase(known);
}

void SdlInput::TakeKey(const SDL_KeyboardEvent& event, WindowInput& input) {
  SDL_Keysym key = event.keysym;
  key.sym = KeyOf(key);
  if (!event.repeat) input.Events.push_back(KeyPress{SDL_GetKeyName(key.sym), true});
  if (key.sym == SDLK_F11 || (key.sym == SDLK_RETURN && (key.mod & KMOD_ALT))) {
    const bool whole = SDL_GetWindowFlags(_window) & SDL_WINDOW_FULLSCREEN_DESKTOP;
    if (!event.repeat) SDL_SetWindowFullscreen(_window, whole ? 0 : SDL_WINDOW_FULLSCREEN_DESKTOP);
    return;
  }
  const auto row = std::ranges::find_if(Keys, [&](const KeyRow& one) {
    return one.Key == key.sym && (!one.Control || (key.mod & KMOD_CTRL)) && (one.Repeats || !event.repeat);
  });
  if (row == std::end(Keys)) return;
  if (row->What != KeyEvent::Paste) return input.Events.push_back(KeyEvent{row->What, (key.mod & KMOD_SHIFT) != 0});
  char* text = SDL_GetClipboardText();
  input.Events.push_back(TypedText{text});
  SDL_free(text);
}

void SdlInput::Take(const SDL_Event& event, WindowInput& input) {
  switch (event.type) {
    case SDL_QUIT:
      input.Closed = true;
      break;
    case SDL_RENDER_TARGETS_RESET:
    case SDL_RENDER_DEVICE_RESET:
      _lostMemory = true;
      break;
    case SDL_WINDOWEVENT:
      if (event.window.event == SDL_WINDOWEVENT_CLOSE) input.Closed = true;
      if (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        _uncovered = true;
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) input.Events.push_back(KeyEvent{KeyEvent::Away});
      if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) input.Minimised = _minimised = true;
      if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
        input.Restored = std::exchange(_minimised, false);
        input.Minimised = false;  // minimised and restored within one frame
      }
      break;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) break;
      input.Events.push_back(PointerEvent{event.type == SDL_MOUSEBUTTONDOWN ? PointerEvent::Down : PointerEvent::Up,
                                          Place(event.button.x, event.button.y)});
      break;
    case SDL_MOUSEMOTION:
      if (event.motion.which == SDL_TOUCH_MOUSEID) break;
      input.Events.push_back(PointerEvent{PointerEvent::Move, Place(event.motion.x, event.motion.y)});
      break;
    case SDL_MOUSEWHEEL:
      input.Events.push_back(
          PointerEvent{PointerEvent::Wheel, Place(event.wheel.mouseX, event.wheel.mouseY), 0, event.wheel.preciseY});
      break;
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
      TakeFinger(event.tfinger, input);
      break;
    case SDL_TEXTINPUT:
      input.Events.push_back(TypedText{event.text.text});
      break;
    case SDL_TEXTEDITING:
      input.Events.push_back(TypedText{event.edit.text, true, event.edit.start, event.edit.length});
      break;
    case SDL_TEXTEDITING_EXT:
      input.Events.push_back(TypedText{event.editExt.text, true, event.editExt.start, event.editExt.length});
      SDL_free(event.editExt.text);
      break;
    case SDL_KEYUP:
      input.Events.push_back(KeyPress{SDL_GetKeyName(KeyOf(event.key.keysym)), false});
      break;
    case SDL_KEYDOWN:
      TakeKey(event.key, input);
      break;
    default:
      break;
  }
}
