#include "engine/ui/gauge.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"

namespace {
constexpr float LowShare = 0.3f;  // below it the fill has its warning colour
constexpr float TrailRest = 0.5f, TrailSpeed = 0.6f;
constexpr float KnobSize = 44, SliderBar = 14;

PicturePtr Load(PicturePtr& picture, const std::string& address) {
  if (!picture && !address.empty()) picture = App::Get<Pictures>().Load(address);
  return picture;
}
}  // namespace

void Gauge::SetValue(float value, float max) {
  _value = max > 0 ? std::clamp(value / max, 0.0f, 1.0f) : 0;
  if (_trail.empty() || _behind < _value)
    _behind = _value;
  else
    _rest = TrailRest;
}

void Gauge::Frame(float seconds) {
  if (_behind <= _value) return;
  _rest -= seconds;
  if (_rest <= 0) _behind = std::max(_value, _behind - TrailSpeed * seconds);
}

bool Gauge::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "track")
    _track = value;
  else if (name == "fill")
    _fill = value;
  else if (name == "low")
    _low = value;
  else if (name == "trail")
    _trail = value;
  else if (name == "value") {
    float number = 0;
    if (!ReadNumber(value, number)) return false;
    SetValue(number);
  } else
    return false;
  return true;
}

void Gauge::Part(Painter& painter, PicturePtr& picture, const std::string& address, float share) {
  if (share <= 0 || !Load(picture, address)) return;
  painter.Draw(*picture, {0, 0, std::max(Box().H, Box().W * share), Box().H});
}

void Gauge::Draw(Painter& painter) {
  Part(painter, _trackPicture, _track, 1);
  if (!_trail.empty()) Part(painter, _trailPicture, _trail, _behind);
  const bool low = !_low.empty() && _value < LowShare;
  Part(painter, low ? _lowPicture : _fillPicture, low ? _low : _fill, _value);
}

bool Slider::SetAttribute(std::string_view name, std::string_view value) {
  if (name != "steps") return false;
  return ReadNumber(value, Steps);
}

void Slider::Follow(const Touch& touch) {
  const float x = ToScreen().Inverse()(touch.At).X;
  const float share = std::clamp((x - KnobSize / 2) / std::max(1.0f, Box().W - KnobSize), 0.0f, 1.0f);
  Value = Steps > 0 ? std::round(share * float(Steps)) / float(Steps) : share;
}

void Slider::Draw(Painter& painter) {
  const float y = (Box().H - SliderBar) / 2, knob = Value * (Box().W - KnobSize);
  if (Load(_track, "ui/gauge/track")) painter.Draw(*_track, {0, y, Box().W, SliderBar});
  if (Load(_fill, "ui/gauge/exp")) painter.Draw(*_fill, {0, y, std::max(SliderBar, knob + KnobSize / 2), SliderBar});
  if (Load(_knob, "ui/slider/knob")) painter.Draw(*_knob, {knob, (Box().H - KnobSize) / 2, KnobSize, KnobSize});
}
