// Sends SDL events to the window of this width, as if a player had caused them.
#pragma once
#include <SDL.h>

#include <string>

#include "engine/draw/geometry.h"

class Hands {
 public:
  explicit Hands(int width) {
    // SDL numbers windows in the order in which they open.
    for (Number = 1; Number < 10000; ++Number) {
      int found = 0;
      if (SDL_Window* window = SDL_GetWindowFromID(Number)) SDL_GetWindowSize(window, &found, nullptr);
      if (found == width) return;
    }
  }

  template <class Fill>
  void Send(Uint32 type, Fill fill) const {
    SDL_Event event{};
    event.type = type;
    fill(event);
    SDL_PushEvent(&event);
  }
  void Key(SDL_Keycode key, int mod = 0, bool repeat = false) const {
    Send(SDL_KEYDOWN, [&](SDL_Event& event) {
      event.key.windowID = Number;
      event.key.repeat = repeat;
      event.key.keysym.sym = key;
      event.key.keysym.mod = Uint16(mod);
    });
  }
  void Finger(Uint32 type, SDL_FingerID finger, float x, float y) const {
    Send(type, [&](SDL_Event& event) {
      event.tfinger.windowID = Number;
      event.tfinger.fingerId = finger;
      event.tfinger.x = x;
      event.tfinger.y = y;
    });
  }
  void Mouse(Uint32 type, Point at) const {
    Send(type, [&](SDL_Event& event) {
      event.button = {type, 0, Number, 0, SDL_BUTTON_LEFT, SDL_PRESSED, 1, 0, int(at.X), int(at.Y)};
    });
  }
  void Type(const std::string& text) const {
    Send(SDL_TEXTINPUT, [&](SDL_Event& event) {
      event.text.windowID = Number;
      SDL_strlcpy(event.text.text, text.c_str(), sizeof event.text.text);
    });
  }
  // A composition as an input method sends it, of any length.
  void Compose(const std::string& text, int caret = -1, int chosen = 0) const {
    Send(SDL_TEXTEDITING_EXT, [&](SDL_Event& event) {
      event.editExt = {SDL_TEXTEDITING_EXT, 0, Number, SDL_strdup(text.c_str()), caret, chosen};
    });
  }

  Uint32 Number;
};
