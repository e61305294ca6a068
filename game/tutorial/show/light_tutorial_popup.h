// Pages of pictures that explain one function. The question mark in a screen's header opens it.
#pragma once
#include "engine/ui/list.h"
#include "game/gui/page_dots.h"
#include "game/gui/popup_manager.h"
#include "game/master/title_rows.h"

class LightTutorialElement : public Node {
  PARTS(Image, picture)

 public:
  void Initialize(const LightTutorialModel& page) { picture.Load(page.ImagePath); }
};

class LightTutorialPopup : public PopupWindowBase {
  PARTS(List, listView)
  PARTS(OrbelButton, arrowLButton, arrowRButton)
  PARTS(PageDots, dots)

 public:
  void Fill(TutorialEnums::FunctionType function);

 protected:
  void Created() override;
  void Frame(float seconds) override;

 private:
  void OnSnap(int page);
  int _page = 0, _count = 0;
};

bool HasLightTutorial(TutorialEnums::FunctionType function);
