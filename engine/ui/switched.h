// Raised when the player switches a toggle on or chooses an option, on any screen. True: it was a tab.
#pragma once
#include "engine/base/signal.h"

struct Switched : Signal<bool> {};
