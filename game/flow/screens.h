// The facts of every screen, a few lines each.
#pragma once
#include <string_view>

#include "game/core/screen.h"
#include "game/gui/scene_view.h"

enum class Stacking {
  Covers,  // lies over the screen before it, which waits
  Alone,   // takes the place of all
  Battle,  // covers, but takes the place of another of its kind
  Told,    // over the front screen, which stays in charge; it ends itself
};

// Which menus of the home screen are open again on the way back from here.
enum KeptMenus { KeepsQuestMenu = 1, KeepsBattleMenu = 2, KeepsCardMenu = 4, KeepsMenus = 7 };

// What plays when a screen comes to the front.
inline constexpr std::string_view PlayersMusic = "", SameMusic = "-";

struct ScreenFacts {
  SceneName Name;
  BaseSceneView& (*Make)(Node& layer);
  std::string_view Title = {};  // in the header
  Stacking Stacks = Stacking::Covers;
  int Menus = 0;  // KeptMenus
  std::string_view Music = PlayersMusic;
  bool KeepsBackground = false;  // else the one that the player has chosen
  bool Header = true, TitleAndButton = true;
  bool IsLook = false;  // the popups of the screen before it wait aside until the player comes back
  TutorialEnums::FunctionType Explains = {};  // the function that the screen is for
};

// Null for a screen that does not exist.
const ScreenFacts* FactsOf(SceneName scene);
const ScreenFacts* ScreenNamed(std::string_view name);
