// A picture by its address. It keeps the old picture until the new one is ready.
#pragma once
#include <optional>

#include "engine/draw/steady_picture.h"
#include "engine/scene/parts.h"

class Image : public Node {
 public:
  void Load(std::string address);  // an empty address shows nothing
  const std::string& Address() const { return _address; }
  void Tint(Color color) { _tint = color; }
  // True when no newer picture is still being drawn. Also requests the picture, even while the image is hidden.
  bool Ready();
  std::string Reads() const override { return _address; }

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  Point ContentSize(Point room) override;
  void Draw(Painter& painter) override;
  void Recycled() override { Load(_own); }

 private:
  enum class Fit { Fill, Inside, Cover };  // stretched, whole in its own shape, or filling the box in its own shape
  Point SizeIn(Point box, Point natural) const;
  PicturePtr LoadFor(const std::string& address, Point box) const;
  void Prepare();
  std::string _address;
  std::string _own;  // set by the layout or style; a reused list cell returns to it
  SteadyPicture _picture;
  std::optional<Point> _box;  // size for which it was loaded
  Color _tint;
  Fit _fit = Fit::Fill;
};
