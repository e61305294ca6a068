// Pictures. Cairo and Pango draw each one once, on worker threads. It stays in video memory while it is in use.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/geometry.h"

class Canvas;
struct TextStyle;

// What is known before the picture is drawn, in canvas units.
struct PictureFacts {
  Point Size;       // its natural size
  float Bleed = 0;  // how far shadows and glows reach over the box, on each side
  float Inset = 0;  // above 0: a nine-patch with corners of this size
  // The parts of an animated figure have a common group number and share atlas pages, so that the figure takes one draw
  // call. 0: no group.
  int Group = 0;
  bool operator==(const PictureFacts&) const = default;
};

// Provides all pictures by address. The game implements it; the engine has no pictures of its own.
class PictureSource {
 public:
  virtual ~PictureSource() = default;
  // Nothing when the address is unknown.
  virtual std::optional<PictureFacts> Find(std::string_view address) const = 0;
  // Draws the picture into the box (0, 0, size). Several worker threads call it at the same time.
  virtual void Draw(std::string_view address, Canvas& canvas, Point size) const = 0;
};

// A picture that is ready or still being drawn.
class Picture {
 public:
  virtual ~Picture() = default;
  virtual bool Ready() const = 0;
  PictureFacts Facts;
};
using PicturePtr = std::shared_ptr<Picture>;

// Loads pictures. The same address at the same size gives the same picture. Drawing starts at the end of the frame, and
// only for pictures that are held or visible, so reading only their Facts is cheap.
class Pictures {
 public:
  virtual ~Pictures() = default;
  // Without a size it has its natural one. Null when the address is unknown.
  virtual PicturePtr Load(std::string_view address, std::optional<Point> size = {}) = 0;
  // A text, wrapped at `width` if that is above 0. Facts are valid at once.
  virtual PicturePtr Write(std::string_view text, const TextStyle& style, float width = 0) = 0;
  // A picture whose pixels can change in each frame, for movies.
  virtual PicturePtr Moving(int width, int height) = 0;
  // Premultiplied pixels in BGRA order.
  virtual void Update(Picture& moving, const void* pixels, int pitch) = 0;
  // Waits until all requested pictures are drawn.
  virtual void Finish() = 0;
  virtual bool Busy() const = 0;
};

// For a client without a window: pictures have Facts but are never drawn.
std::unique_ptr<Pictures> MeasureOnly(const PictureSource& source);
