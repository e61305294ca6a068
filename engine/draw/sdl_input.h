// Converts SDL's events into input for the game, in canvas units. Include this only in engine/draw/*.cpp.
#pragma once
#include <SDL.h>

#include <utility>
#include <vector>

#include "engine/draw/window.h"

class SdlInput {
 public:
  explicit SdlInput(SDL_Window* window) : _window(window) {}
  // Leaves the events of other windows in SDL's queue. `size` is the window's size in canvas units.
  WindowInput Poll(Point size);
  void Renew() { _isComposing = false; }                           // after a restart of the input method
  bool Uncovered() { return std::exchange(_uncovered, false); }    // the window must be presented again
  bool LostMemory() { return std::exchange(_lostMemory, false); }  // the graphics chip has lost its textures

 private:
  void Take(const SDL_Event& event, WindowInput& input);
  void TakeFinger(const SDL_TouchFingerEvent& finger, WindowInput& input);
  void TakeKey(const SDL_KeyboardEvent& event, WindowInput& input);
  Point Place(int x, int y) const;

  SDL_Window* _window;
  Point _size;
  std::vector<std::pair<SDL_FingerID, int>>
      _fingers;  // the fingers that are down, each with its pointer number; 0 is the mouse
  bool _minimised = false, _uncovered = false, _lostMemory = false, _isComposing = false;
};
