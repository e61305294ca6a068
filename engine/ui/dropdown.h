// A button that opens a list of options over the screen.
#pragma once
#include "engine/ui/button.h"

class Dropdown : public Button {
  PARTS(Image, arrow)

 public:
  void SetTexts(std::vector<std::string> texts);
  Value<int> Index{0};

 protected:
  void Created() override;
  void Click() override;
  void Hidden() override;
  bool SetAttribute(std::string_view name, std::string_view value) override;

 private:
  void Close();
  std::vector<std::string> _texts;
  Ref<Node> _open;
};
