// A switch, and a row of options of which one is selected.
#pragma once
#include "engine/ui/button.h"

class Toggle : public Button {
 public:
  Value<bool> On{false};

 protected:
  void Created() override;
  void Click() override;
  bool SetAttribute(std::string_view name, std::string_view value) override;

 private:
  void Look();
  std::string _onFace, _offFace, _onColor, _offColor;
};

// Its layout places the options as tags of one name: <option text="すべて"/><option text="イベント"/>.
class Choice : public Node {
  PARTS(Many<Toggle>, option)

 public:
  Value<int> Index{0};
  Toggle& Option(int index) { return option[std::size_t(index)]; }
  int Count() const { return int(option.size()); }
  // Sets the labels, and shows as many options as there are texts.
  void SetTexts(const std::vector<std::string>& texts);

 protected:
  void Created() override;

 private:
  void Bind(int index);
};

// A choice between pages, shown as tabs.
class Tabs : public Choice {};
// Tabs inside a page.
class SheetTabs : public Tabs {};
