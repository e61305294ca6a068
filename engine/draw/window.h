// The window and its renderer, or the same picture in memory where there is no display.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/draw/painter.h"
#include "engine/draw/picture.h"

// One thing the player did. Places are canvas units.
struct PointerEvent {
  enum Kind { Down, Move, Up, Wheel } What;
  Point At;
  int Pointer = 0;
  float Turn = 0;
};
struct KeyEvent {
  // Away: another window has the keyboard from now on.
  enum Kind { Back, Enter, Tab, Erase, Delete, Left, Right, Up, Down, Home, End, Away, Paste, All, Cut, Copy } What;
  bool Shift = false;
};
// A key that plays: held down as long as the player likes. Named as it is written on it: "A", "Space", "Left".
struct KeyPress {
  std::string Key;
  bool Down;
};
struct TypedText {
  std::string Text;
  bool Composing = false;      // still being chosen in the input method
  int Caret = -1, Chosen = 0;  // there: letters before the caret (-1: all), and those behind it that are being chosen
};

using InputEvent = std::variant<PointerEvent, KeyEvent, KeyPress, TypedText>;
struct WindowInput {
  std::vector<InputEvent> Events;  // in the order in which they happened
  bool Closed = false, Minimised = false, Restored = false;
};

// Pixels to a canvas unit in a window of this size. Wider ones show more at the sides, narrower ones more above and
// below; nothing is cut off.
float ScaleOf(int width, int height);

class Window {
 public:
  enum class Kind { Visible, Hidden };
  // Throws std::runtime_error with a clear message when there is no display or no renderer.
  static std::unique_ptr<Window> Open(Kind kind, const std::string& title, const PictureSource& source,
                                      int width = 1334, int height = 750);
  virtual ~Window() = default;
  virtual WindowInput Poll() = 0;
  virtual Pictures& GetPictures() = 0;
  // In canvas units: 1334 × 750, or more in one direction.
  virtual Point Size() = 0;
  virtual void Resize(int width, int height) = 0;  // in pixels
  // Uploads what the workers finished, draws a frame with the function, and shows it if it looks new. While the window
  // is minimised nothing is drawn.
  virtual void Frame(const std::function<void(Painter&)>& draw) = 0;
  virtual int Presented() const = 0;  // frames that looked new
  // A hidden window composes a frame only when somebody looks at it: now.
  virtual void Compose() = 0;
  // The last frame as a PNG file; false when it cannot be written.
  virtual bool Shot(const std::string& file) = 0;
  // Opens the input method beside `where`. What it still composed for somebody else is forgotten.
  virtual void TakeText(bool on, Rect where = {}) = 0;
  virtual void SetClipboard(const std::string& text) = 0;
};
