// Pictures: drawn once by Cairo and Pango on worker threads, kept in video memory as long as someone holds them.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/draw/geometry.h"

class Canvas;
struct TextStyle;

// What is known of a picture before it is drawn, in canvas units.
struct PictureFacts {
  Point Size;       // its natural size
  float Bleed = 0;  // how far it draws over its box on each side: shadows, glows
  float Inset = 0;  // above 0: a nine-patch whose corners of this size keep their form
  // Pieces of what moves share the pages of their group, so that they go out together. 0: it stands still.
  int Group = 0;
  bool operator==(const PictureFacts&) const = default;
};

// Knows every picture by its address. The game gives one to the App; the engine has no pictures of its own.
class PictureSource {
 public:
  virtual ~PictureSource() = default;
  // Nothing when there is no picture at this address.
  virtual std::optional<PictureFacts> Find(std::string_view address) const = 0;
  // Draws the picture into the box (0, 0, size). Called on worker threads, several at once.
  virtual void Draw(std::string_view address, Canvas& canvas, Point size) const = 0;
};

// A picture, or the promise of one while a worker still draws it.
class Picture {
 public:
  virtual ~Picture() = default;
  virtual bool Ready() const = 0;
  PictureFacts Facts;
};
using PicturePtr = std::shared_ptr<Picture>;

// Hands out pictures. The same address at the same size is one picture, however many show it. Workers begin at the end
// of the frame with what is then held or was shown, so asking only for Facts costs no drawing.
class Pictures {
 public:
  virtual ~Pictures() = default;
  // A picture of the source at this size (none: its natural one). Null when the source has none.
  virtual PicturePtr Load(std::string_view address, std::optional<Point> size = {}) = 0;
  // Text, wrapped at `width` when that is above 0. Its Facts are right at once: the text is measured here.
  virtual PicturePtr Write(std::string_view text, const TextStyle& style, float width = 0) = 0;
  // A picture whose pixels come from outside and may change each frame: a movie.
  virtual PicturePtr Moving(int width, int height) = 0;
  // Rows of premultiplied blue, green, red, alpha.
  virtual void Update(Picture& moving, const void* pixels, int pitch) = 0;
  // Waits until nothing is being drawn any more.
  virtual void Finish() = 0;
  virtual bool Busy() const = 0;
};

// Pictures that are measured but never drawn, for a client without a picture.
std::unique_ptr<Pictures> MeasureOnly(const PictureSource& source);
