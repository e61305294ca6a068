// The game's font, M PLUS 1, with the system's fonts for missing characters. Include this only in engine/draw/*.cpp.
#pragma once
#include <pango/pangocairo.h>

#include <memory>
#include <mutex>
#include <string_view>

struct Unref {
  void operator()(void* object) const { g_object_unref(object); }
};
using LayoutPtr = std::unique_ptr<PangoLayout, Unref>;

// Protects all fonts. Cairo deadlocks or aborts when two threads use fonts at the same time, even different ones. Hold
// it for as long as a layout is used, and until the font is gone from the Cairo context that the layout was drawn to.
std::mutex& FontLock();

// An empty Pango layout with the font set.
LayoutPtr NewLayout(float size, int weight);
