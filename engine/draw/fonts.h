// The game's font, M PLUS 1, with the system's fonts for missing characters. Include this only in engine/draw/*.cpp.
#pragma once
#include <pango/pangocairo.h>

#include <memory>
#include <string_view>

struct Unref {
  void operator()(void* object) const { g_object_unref(object); }
};
using LayoutPtr = std::unique_ptr<PangoLayout, Unref>;

// An empty Pango layout with the font set. Each thread has its own Pango context.
LayoutPtr NewLayout(float size, int weight);
PangoFontDescription* Font(float size, int weight);  // the caller frees it
