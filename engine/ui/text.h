// A text. Its appearance comes from the layout: font, weight, color, outline, shadow, lines, spacing, fit.
#pragma once
#include <string>

#include "engine/base/format.h"
#include "engine/draw/picture.h"
#include "engine/draw/text_style.h"
#include "engine/scene/parts.h"

class Text : public Node {
 public:
  void Set(std::string text);
  void Set(const MarkedText& text);  // with tags: Set(Markup("<b>{0}</b>", name))
  using Node::Set;
  const std::string& Get() const { return _text; }
  void SetColor(Color color);
  void SetStyle(const TextStyle& style);
  void OverrideColor(
      std::optional<Color> color);  // uses this colour instead of its own, until it is called with nothing
  const TextStyle& GetStyle() const { return _style; }
  std::string Reads() const override { return _text; }

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  Point ContentSize(Point room) override;
  void Draw(Painter& painter) override;
  void Recycled() override;

 private:
  void Change();
  const PicturePtr& Written(float width);
  std::string _text, _own;  // _own: set by the layout; a reused list cell returns to it
  TextStyle _style;
  std::optional<Color> _colorOverride;
  bool _fits = false;  // one line, squeezed into the box
  PicturePtr _picture;
  float _width = -1;  // for which _picture was made
};
