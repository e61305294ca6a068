#include "engine/ui/image.h"

#include <algorithm>

#include "engine/draw/markup.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"

void Image::Load(std::string address) {
  if (address == _address) return;
  _address = std::move(address);
  _box.reset();
  if (_address.empty()) _picture.Load(nullptr);
  Relayout();
}

bool Image::Ready() {
  Prepare();
  return _picture.Ready();
}

bool Image::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "picture")
    Load(_own = value);
  else if (name == "tint")
    return ReadColor(value, _tint);
  else if (name == "fit") {
    _fit = value == "inside" ? Fit::Inside : value == "cover" ? Fit::Cover : Fit::Fill;
    return _fit != Fit::Fill || value == "fill";
  } else
    return false;
  return true;
}

// The size of a picture in this box, by the fit attribute.
Point Image::SizeIn(Point box, Point natural) const {
  if (_fit == Fit::Fill || natural.X <= 0 || natural.Y <= 0) return box;
  const float x = box.X / natural.X, y = box.Y / natural.Y;
  return natural * (_fit == Fit::Inside ? std::min(x, y) : std::max(x, y));
}

// Pictures are drawn at the size at which they are shown. Nine-patches are drawn once for all sizes.
PicturePtr Image::LoadFor(const std::string& address, Point box) const {
  PicturePtr picture = App::Get<Pictures>().Load(address);
  if (!picture || picture->Facts.Inset > 0) return picture;
  if (box == Point{}) return picture;  // hidden so far: its box is not known yet
  box = SizeIn(box, picture->Facts.Size);
  return App::Get<Pictures>().Load(address, Point{std::round(box.X), std::round(box.Y)});
}

Point Image::ContentSize(Point) {
  if (_address.empty()) return {};
  const PicturePtr picture = App::Get<Pictures>().Load(_address);
  return picture ? picture->Facts.Size : Point{};
}

void Image::Prepare() {
  const Point box{Box().W, Box().H};
  if (_box != box && !_address.empty()) {
    _box = box;
    _picture.Load(LoadFor(_address, box));
  }
}

void Image::Draw(Painter& painter) {
  const Point box{Box().W, Box().H};
  if (box == Point{}) return;
  Prepare();
  const bool isRight = _picture.Ready();  // false: still shows the picture for the old box
  const PicturePtr& shown = _picture.Shown();
  const bool keepsShape = shown && _fit != Fit::Fill && shown->Facts.Inset <= 0;
  const Point size = !keepsShape ? box : isRight ? shown->Facts.Size : SizeIn(box, shown->Facts.Size);
  const Rect place{(box.X - size.X) / 2, (box.Y - size.Y) / 2, size.X, size.Y};
  if (_fit == Fit::Cover) painter.PushClip({0, 0, box.X, box.Y});
  _picture.Draw(painter, place, _tint);
  if (_fit == Fit::Cover) painter.Pop();
}
