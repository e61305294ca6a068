// A hidden window with a few simple pictures, and access to its pixels.
#pragma once
#include <atomic>
#include <functional>
#include <iosfwd>
#include <memory>
#include <optional>

#include "engine/draw/canvas.h"
#include "engine/draw/window.h"

// "red", "green/7" and so on are discs of that colour that touch the edges of their box. "panel" is a nine-patch with
// blue corners of 10 and a bleed of 4. "wall" is completely yellow. "cross" has four different empty corners.
class PlainPictures : public PictureSource {
 public:
  std::optional<PictureFacts> Find(std::string_view address) const override;
  void Draw(std::string_view address, Canvas& canvas, Point size) const override;
  mutable std::atomic<int> Drawn = 0;
};

class HiddenWindow {
 public:
  explicit HiddenWindow(int width = 1334, int height = 750);
  // Draws frames until all pictures are ready, then reads the last one.
  void Show(const std::function<void(Painter&)>& draw);
  void Look();
  Color At(float x, float y) const;  // canvas units
  Pictures& All() { return Window->GetPictures(); }

  PlainPictures Source;
  std::unique_ptr<class Window> Window;

 private:
  std::optional<Canvas> _frame;  // the frame that Look has read
  float _scale;
};

// Whether the colours are too similar to see a difference.
bool Alike(Color a, Color b);
void PrintTo(Color color, std::ostream* out);
