// A bar that shows a share of a whole. After a loss, a trail marks the old value for a moment.
#pragma once
#include "engine/draw/picture.h"
#include "engine/scene/parts.h"

class Gauge : public Node {
 public:
  void SetValue(float value, float max = 1);  // without animation
  float Value() const { return _value; }

 protected:
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Draw(Painter& painter) override;
  void Frame(float seconds) override;

 private:
  void Part(Painter& painter, PicturePtr& picture, const std::string& address, float share);
  std::string _track = "ui/gauge/track", _fill = "ui/gauge/hp", _low, _trail;
  PicturePtr _trackPicture, _fillPicture, _lowPicture, _trailPicture;
  float _value = 0, _behind = 0, _rest = 0;
};

// A gauge that the player sets.
class Slider : public Node {
 public:
  ::Value<float> Value{0};  // from 0 to 1
  Signal<> LetGo;           // the finger has let go of the knob
  int Steps = 0;            // above 0: the number of steps on the scale

 protected:
  bool TakesTouch() const override { return true; }
  bool TakesDrag(Point way) const override { return std::abs(way.X) >= std::abs(way.Y); }
  void Pressed(const Touch& touch) override { Follow(touch); }
  void Dragged(const Touch& touch) override { Follow(touch); }
  void Released(const Touch&, bool) override { LetGo.Raise(); }
  bool SetAttribute(std::string_view name, std::string_view value) override;
  void Draw(Painter& painter) override;

 private:
  void Follow(const Touch& touch);
  PicturePtr _track, _fill, _knob;
};
