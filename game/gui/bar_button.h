// Buttons that stand closely side by side: their faces fill their boxes.
#pragma once
#include "engine/ui/toggle.h"
#include "game/gui/orbel_button.h"

class BarButton : public OrbelButton {};
class PickButton : public Toggle {};  // one of several things to choose
