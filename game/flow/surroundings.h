#pragma once
#include "game/flow/screens.h"

// Sets what surrounds a screen: the header and its menu, the background and the music.
void Surround(const ScreenFacts& facts);
