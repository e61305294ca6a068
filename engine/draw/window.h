// The window and its renderer. Without a display, the same frames are drawn in memory.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

// What the player did with the mouse or a finger. Positions are canvas units.
struct PointerEvent {
  enum Kind { Down, Move, Up, Wheel } What;
  Point At;
  int Pointer = 0;
  float Turn = 0;
};
struct KeyEvent {
  // Away: the window has lost the keyboard.
  enum Kind { Back, Enter, Tab, Erase, Delete, Left, Right, Up, Down, Home, End, Away, Paste, All, Cut, Copy } What;
  bool Shift = false;
};
// A key as a game control, with the name that is printed on it: "A", "Space", "Left".
struct KeyPress {
  std::string Key;
  bool Down;
};
struct TypedText {
  std::string Text;
  bool Composing = false;  // the input method has not finished it
  int Caret = -1,
      Chosen = 0;  // for a composition: characters before the caret (-1: all), and selected characters after it
};

using InputEvent = std::variant<PointerEvent, KeyEvent, KeyPress, TypedText>;
struct WindowInput {
  std::vector<InputEvent> Events;  // in the order in which they happened
  bool Closed = false, Minimised = false, Restored = false;
};

// Pixels for each canvas unit in a window of this size. Wide windows show more at the sides, high ones more above and
// below. Nothing is cut off.
float ScaleOf(int width, int height);

class Window {
 public:
  enum class Kind { Visible, Hidden };
  // Throws std::runtime_error with a message for the player when there is no display or renderer.
  static std::unique_ptr<Window> Open(Kind kind, const std::string& title, const PictureSource& source,
                                      int width = 1334, int height = 750);
  virtual ~Window() = default;
  virtual WindowInput Poll() = 0;
  virtual Pictures& GetPictures() = 0;
  // In canvas units: 1334 × 750, or more in one direction.
  virtual Point Size() = 0;
  virtual void Resize(int width, int height) = 0;  // in pixels
  // Uploads finished pictures, draws a frame and presents it if it has changed. A minimised window draws nothing.
  virtual void Frame(const std::function<void(Painter&)>& draw) = 0;
  virtual int Presented() const = 0;  // number of frames so far that differed from the one before
  // Composes the frame now. Hidden windows do it only on request.
  virtual void Compose() = 0;
  // Saves the last frame as a PNG file. False when it cannot be written.
  virtual bool Shot(const std::string& file) = 0;
  // Opens the input method beside `where`. A composition for another field is dropped.
  virtual void TakeText(bool on, Rect where = {}) = 0;
  virtual void SetClipboard(const std::string& text) = 0;
};
