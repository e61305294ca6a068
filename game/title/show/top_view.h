// The title screen: splash, version check, a notice, the opening movie and the start button.
#pragma once
#include "engine/media/movie_image.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"

class TopView : public BaseSceneView {
  PARTS(MovieImage, movieLoop, movieCtrl)
  PARTS(Node, titleParent, attention)
  PARTS(Image, splash)
  PARTS(Text, copyrightText, appVersion, displayId)
  PARTS(Button, skipButton)
  PARTS(OrbelButton, anywhere, startButton, menuButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override { return true; }  // the title is the first screen
  void ConfirmScene() override;

 private:
  Task<> Play();
  Task<> AskServer();
  Task<> Splash();
  Task<> Opening();
  Task<> Skipped();
  Task<> Pause(float seconds);
  Task<> SwitchDisplay();
  Task<> Start();
  Task<> NewPlayer();
  Task<> Enter();

  Signal<> _skip;
};
