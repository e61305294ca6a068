// A hidden window with a few plain pictures, and the pixels that it shows.
#pragma once
#include <atomic>
#include <functional>
#include <iosfwd>
#include <memory>
#include <optional>

#include "engine/draw/canvas.h"
#include "engine/draw/window.h"

// "red", "green/7" … are discs of that colour that touch the edges of their box, "panel" is a nine-patch with a
// blue edge of 10 and a bleed of 4, "wall" is yellow all over, "cross" has four empty corners, none like another.
class PlainPictures : public PictureSource {
 public:
  std::optional<PictureFacts> Find(std::string_view address) const override;
  void Draw(std::string_view address, Canvas& canvas, Point size) const override;
  mutable std::atomic<int> Drawn = 0;
};

class HiddenWindow {
 public:
  explicit HiddenWindow(int width = 1334, int height = 750);
  // Draws frames until all pictures are there, and looks at the last one.
  void Show(const std::function<void(Painter&)>& draw);
  void Look();
  Color At(float x, float y) const;  // canvas units
  Pictures& All() { return Window->GetPictures(); }

  PlainPictures Source;
  std::unique_ptr<class Window> Window;

 private:
  std::optional<Canvas> _frame;  // that was looked at
  float _scale;
};

// Colours that an eye would not tell apart.
bool Alike(Color a, Color b);
void PrintTo(Color color, std::ostream* out);
