// The layers of the picture, from back to front. Everything that is shown lies in one of them.
#pragma once
#include "engine/scene/node.h"

class Stage {
 public:
  Stage();
  Node& Background;  // what lies behind all screens
  Node& Screens;
  Node& Header;  // header, footer and menus over every screen
  Node& Popups;
  Node& Guide;  // the tutorial, which points at parts of the layers below
  Node& Effects;
  Node& Loading;
  Node& Alerts;
  Node& Touches;  // sparks under the finger

 private:
  static Node& Layer(std::string name);
};
