// A screen with all widgets in all states, for trying them out.
#pragma once
#include "engine/ui/dropdown.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"
#include "game/gui/fighter_view.h"
#include "game/gui/orbel_button.h"
#include "game/gui/scene_view.h"

class WidgetRow : public Node {
 public:
  PARTS(Image, picture)
  PARTS(Text, name)
  PARTS(OrbelButton, take)
};

class WidgetPage : public BaseSceneView {
  PARTS(OrbelButton, confirm)
  PARTS(Choice, choice)
  PARTS(InputField, input)
  PARTS(Dropdown, dropdown)
  PARTS(Text, counter, marked, moveName)
  PARTS(List, list)
  PARTS(FighterView, fighter)

 protected:
  void Created() override;
  void FirstShown() override;

 private:
  Task<> Count();
  Task<> PlayMoves();
  int _count = 0;
};
