#include "tests/draw/hidden_window.h"

#include <algorithm>
#include <cstdlib>
#include <stdexcept>

#include "tests/folder.h"

std::optional<PictureFacts> PlainPictures::Find(std::string_view address) const {
  if (address == "panel") return PictureFacts{{40, 40}, 4, 10};
  if (address == "missing") return std::nullopt;
  return PictureFacts{{80, 80}};
}

void PlainPictures::Draw(std::string_view address, Canvas& canvas, Point size) const {
  ++Drawn;
  if (address == "panel") {
    canvas.Box(-4, -4, size.X + 8, size.Y + 8, 0, Color::Hex(0x00FF00));
    canvas.Box(0, 0, size.X, size.Y, 0, Color::Hex(0x0000FF));
    canvas.Box(10, 10, size.X - 20, size.Y - 20, 0, Color::Hex(0xFF0000));
  } else if (address == "wall") {
    canvas.Box(0, 0, size.X, size.Y, 0, Color::Hex(0xFFFF00));
  } else if (address == "cross") {
    canvas.Box(8, 20, 64, 6, 0, Color::Hex(0xFFFF00));
    canvas.Box(50, 8, 6, 64, 0, Color::Hex(0xFFFF00));
  } else if (address == "ground") {
    canvas.Box(0, size.Y / 2, size.X, size.Y / 2, 0, Color::Hex(0xFFFF00));
  } else {
    const Color color = address.starts_with("green") ? Color::Hex(0x00FF00) : Color::Hex(0xFF0000);
    canvas.Oval(size.X / 2, size.Y / 2, size.X / 2, size.Y / 2, color);
  }
}

HiddenWindow::HiddenWindow(int width, int height)
    : Window(Window::Open(Window::Kind::Hidden, "Test", Source, width, height)),
      _scale(std::min(float(width) / 1334, float(height) / 750)) {}

void HiddenWindow::Show(const std::function<void(Painter&)>& draw) {
  Window->Frame(draw);  // requests the pictures
  for (int round = 0; round < 2; ++round) {
    All().Finish();
    Window->Frame(draw);
  }
  Look();
}

void HiddenWindow::Look() {
  const Folder folder;
  if (!Window->Shot(folder.Path / "frame.png")) throw std::runtime_error("no picture of the frame");
  _frame.emplace(Canvas::ReadPng(folder.Path / "frame.png").value());
}

Color HiddenWindow::At(float x, float y) const {
  const std::uint8_t* pixel = _frame->Pixels() + int(y * _scale) * _frame->Pitch() + int(x * _scale) * 4;
  return {pixel[2], pixel[1], pixel[0]};
}

bool Alike(Color a, Color b) {
  constexpr int Unseen = 3;
  return std::abs(a.R - b.R) <= Unseen && std::abs(a.G - b.G) <= Unseen && std::abs(a.B - b.B) <= Unseen;
}

void PrintTo(Color color, std::ostream* out) {
  *out << '(' << int(color.R) << ", " << int(color.G) << ", " << int(color.B) << ", " << int(color.A) << ')';
}
