// The fonts of the game: M PLUS 1, and the system's for other scripts. Only for engine/draw/*.cpp.
#pragma once
#include <pango/pangocairo.h>

#include <memory>
#include <string_view>

struct Unref {
  void operator()(void* object) const { g_object_unref(object); }
};
using LayoutPtr = std::unique_ptr<PangoLayout, Unref>;

// An empty layout with the font set. Each thread has a context of its own.
LayoutPtr NewLayout(float size, int weight);
PangoFontDescription* Font(float size, int weight);  // owned by the caller
