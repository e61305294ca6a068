// A tab that opens one of several pages. All of them sound alike.
#pragma once
#include "game/gui/orbel_button.h"

class PageTab : public OrbelButton {
 public:
  void Choose(bool on) { Style(on ? "tab on" : "tab off"); }

 protected:
  void Created() override { ClickSe = SeType::TAB; }
};
