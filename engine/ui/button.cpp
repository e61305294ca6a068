#include "engine/ui/button.h"

namespace {
constexpr float PressedScale = 1.1f, PressSeconds = 0.1f;
constexpr Color Grey = Color::Hex(0x808080), OnGrey = Color::Hex(0xFFFDF6);
}  // namespace

void Button::Enable(bool on) {
  _enabled = on;
  const Color tint = on ? Color{} : Grey;
  face.Tint(tint);
  icon.Tint(tint);
  label.OverrideColor(on ? std::nullopt : std::optional(OnGrey));
}

void Button::SetIcon(std::string address) {
  icon.Show(!address.empty());
  icon.Load(std::move(address));
}

void Button::Pressed(const Touch&) {
  if (_enabled) _press = ScaleTo(PressedScale, PressSeconds, Ease::OutQuad, Clock::Unscaled);
}

void Button::DragBegan(const Touch&) { _press = ScaleTo(1, PressSeconds, Ease::OutQuad, Clock::Unscaled); }

void Button::Released(const Touch&, bool tapped) {
  _press = ScaleTo(1, PressSeconds, Ease::OutQuad, Clock::Unscaled);
  if (tapped) Tap();
}

void Button::Tap() {
  if (_enabled && _running.expired()) Click();
}

void Button::Click() {
  Clicked.Raise();
  if (const auto click = _click) click();
}

bool Button::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "text" || name == "font" || name == "color" || name == "outline" || name == "shadow")
    label.Set(name, value);
  else if (name == "face")
    face.Set("picture", value);
  else if (name == "icon")
    SetIcon(std::string(value));
  else if (name == "iconsize")
    icon.Set("size", value);
  else if (name == "enabled")
    Enable(value != "0");
  else
    return false;
  return true;
}
