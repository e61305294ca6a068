// Raised when the player closes the window: a listener that says false keeps it open for now.
#pragma once
#include "engine/base/signal.h"

struct Closing : Signal<bool&> {};
