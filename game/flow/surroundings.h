#pragma once
#include "game/flow/screens.h"

// What goes along with a screen: header, footer and menu above it, the landscape behind it, and the music.
void Surround(const ScreenFacts& facts);
