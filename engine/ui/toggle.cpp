#include "engine/ui/toggle.h"

void Toggle::Created() {
  On.Listen(this, [this](bool) { Look(); });
}

void Toggle::Look() {
  const std::string& look = On ? _onFace : _offFace;
  if (!look.empty()) Face().Load(look);
  const std::string& color = On ? _onColor : _offColor;
  if (!color.empty()) Label().Set("color", color);
}

void Toggle::Click() {
  On = !On;
  Button::Click();
}

bool Toggle::SetAttribute(std::string_view name, std::string_view value) {
  if (name == "onface")
    _onFace = value;
  else if (name == "offface")
    _offFace = value;
  else if (name == "oncolor")
    _onColor = value;
  else if (name == "offcolor")
    _offColor = value;
  else if (name == "on")
    On = value == "1";
  else
    return Button::SetAttribute(name, value);
  Look();
  return true;
}

void Choice::Created() {
  for (int i = 0; i < Count(); ++i) {
    option[std::size_t(i)].OnClick([this, i] {
      Index = i;
      Option(i).On = true;  // a tap on the chosen one does not switch it off
    });
  }
  Index.Listen(this, [this](int index) {
    for (int i = 0; i < Count(); ++i) Option(i).On = i == index;
  });
}

void Choice::SetTexts(const std::vector<std::string>& texts) {
  for (int i = 0; i < Count(); ++i) {
    Option(i).Show(i < int(texts.size()));
    if (i < int(texts.size())) Option(i).SetText(texts[std::size_t(i)]);
  }
}
