// The landscape behind the screens: the one that the player has chosen, or one that a screen asks for.
#pragma once
#include "engine/scene/app.h"
#include "engine/ui/image.h"

class BackgroundManager : public Manager {
 public:
  BackgroundManager();
  void SetDefaultBackGroundByCustomize();
  void SetBackground(std::string address) { _image.Load(std::move(address)); }

 private:
  Image& _image;
};
