// Buttons for rows without gaps: the face fills the whole box.
#pragma once
#include "engine/ui/toggle.h"
#include "game/gui/orbel_button.h"

class BarButton : public OrbelButton {};
class PickButton : public Toggle {};  // one option of several
