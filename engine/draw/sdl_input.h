// What SDL tells of the player's hands, in canvas units. Only for engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <utility>
#include <vector>

#include "engine/draw/window.h"

class SdlInput {
 public:
  explicit SdlInput(SDL_Window* window) : _window(window) {}
  // Events of other windows stay for them. `size`: of the window, in canvas units.
  WindowInput Poll(Point size);
  void Renew() { _isComposing = false; }                           // the input method has begun anew
  bool Uncovered() { return std::exchange(_uncovered, false); }    // what it showed may be gone
  bool LostMemory() { return std::exchange(_lostMemory, false); }  // of the graphics chip

 private:
  void Take(const SDL_Event& event, WindowInput& input);
  void TakeFinger(const SDL_TouchFingerEvent& finger, WindowInput& input);
  void TakeKey(const SDL_KeyboardEvent& event, WindowInput& input);
  Point Place(int x, int y) const;

  SDL_Window* _window;
  Point _size;
  std::vector<std::pair<SDL_FingerID, int>> _fingers;  // that are down, and their pointers; 0 is the mouse
  bool _minimised = false, _uncovered = false, _lostMemory = false, _isComposing = false;
};
