// Raised when the player switches a toggle on or chooses between options, wherever it stands. True: another page opens.
#pragma once
#include "engine/base/signal.h"

struct Switched : Signal<bool> {};
