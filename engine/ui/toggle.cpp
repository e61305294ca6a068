#include "engine/ui/toggle.h"

#include "engine/scene/app.h"
#include "engine/ui/switched.h"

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
  if (On) App::Get<Switched>().Raise(dynamic_cast<const Tabs*>(Parent()) != nullptr);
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

void Choice::Bind(int index) {
  Option(index).OnClick([this, index] {
    Index = index;
    Option(index).On = true;  // a tap on the chosen one does not switch it off
  });
  Option(index).On = index == Index.Get();
}

void Choice::Created() {
  for (int i = 0; i < Count(); ++i) Bind(i);
  Index.Listen(this, [this](int index) {
    for (int i = 0; i < Count(); ++i) Option(i).On = i == index;
  });
}

void Choice::SetTexts(const std::vector<std::string>& texts) {
  while (Count() > 0 && Count() < int(texts.size())) {
    option.Grow(std::string(ClassName()) + " option");
    Bind(Count() - 1);
  }
  for (int i = 0; i < Count(); ++i) {
    Option(i).Show(i < int(texts.size()));
    if (i < int(texts.size())) Option(i).SetText(texts[std::size_t(i)]);
  }
}
