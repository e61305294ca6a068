// Raised when the player closes the window. A listener can set the argument to false to keep it open.
#pragma once
#include "engine/base/signal.h"

struct Closing : Signal<bool&> {};
