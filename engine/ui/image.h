// A picture by its address. It keeps what it shows until the new one is ready.
#pragma once
#include <optional>

#include "engine/draw/steady_picture.h"
#include "engine/scene/parts.h"

class Image : public Node {
 public:
  void Load(std::string address);  // an empty address shows nothing
  void Clear() { Load({}); }
  const std::string& Address() const { return _address; }
  void Tint(Color color) { _tint = color; }
  // Nothing more is to come. Whoever asks gets the picture drawn, also while it cannot be seen.
  bool Ready();
  std::string Reads() const override { return _address; }

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  Point ContentSize(Point room) override;
  void Draw(Painter& painter) override;
  void Recycled() override { Load(_own); }

 private:
  enum class Fit { Fill, Inside, Cover };  // stretched, whole in its own shape, or covering the box
  Point SizeIn(Point box, Point natural) const;
  PicturePtr LoadFor(const std::string& address, Point box) const;
  void Prepare();
  std::string _address;
  std::string _own;  // from its layout or style; it stays when a cell comes to stand for something else
  SteadyPicture _picture;
  std::optional<Point> _box;  // for which it was loaded
  Color _tint;
  Fit _fit = Fit::Fill;
};
