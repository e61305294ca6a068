// The facts of every screen, a line each.
#pragma once
#include <string_view>

#include "game/core/scene_names.h"
#include "game/gui/scene_view.h"

// What plays when a screen comes to the front.
inline constexpr std::string_view PlayersMusic = "", SameMusic = "-";

struct ScreenFacts {
  SceneNames Name;
  BaseSceneView& (*Make)(Node& layer);
  bool Covers = true;  // lies over the screen before it, which waits; else it takes the place of all
  std::string_view Music = PlayersMusic;
  bool Header = true, TitleAndButton = true;
};

// Null for a screen that does not exist.
const ScreenFacts* FactsOf(SceneNames scene);
