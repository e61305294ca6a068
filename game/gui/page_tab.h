// A tab for one of several pages, with the sound of all tabs.
#pragma once
#include "game/gui/orbel_button.h"

class PageTab : public OrbelButton {
 public:
  void Choose(bool on) { Style(on ? "tab on" : "tab off"); }

 protected:
  void Created() override { ClickSe = SeType::TAB; }
};
