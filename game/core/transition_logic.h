#pragma once
#include "game/master/transition_enums.h"

// Goes where a banner, a mission or a shop leads; the id says what to show there. False when the player stays.
bool TransitTo(TransitionEnums::TransitionTo target, int id);
