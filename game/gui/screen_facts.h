// Describes a screen: its title, its music, its place in the stack of screens. The constant lies in the source of the
// screen's view, and the list in game/flow/screens.cpp names it:
//
//   extern constexpr ScreenFacts LeagueScreen{
//       .Name = SceneNames::League, .Make = &MakeScreen<LeagueView>, .Title = "蒼穹闘技祭"};
#pragma once
#include <string_view>

#include "game/core/constants.h"
#include "game/gui/scene_view.h"

enum class Stacking {
  Covers,   // the screen below waits for its return
  Alone,    // replaces all others
  Battle,   // as Covers, but replaces another battle
  Overlay,  // a story scene over the front screen, which stays active; it closes itself
};

// The menus of the home screen that are open again after the way back.
enum KeptMenus { KeepsQuestMenu = 1, KeepsBattleMenu = 2, KeepsCardMenu = 4, KeepsMenus = 7 };

// PlayersMusic: the player's choice; SameMusic: no change.
inline constexpr std::string_view PlayersMusic = "", SameMusic = "-";

struct ScreenFacts {
  SceneName Name;
  BaseSceneView& (*Make)(Node& layer);
  std::string_view Title = {};  // in the header
  Stacking Stacks = Stacking::Covers;
  int Menus = 0;  // of KeptMenus
  std::string_view Music = PlayersMusic;
  bool KeepsBackground = false;  // false: the player's choice
  bool Header = true, TitleAndButton = true;
  bool IsLook = false;                        // it only shows details: open popups come back after it
  TutorialEnums::FunctionType Explains = {};  // the function whose help and tutorial it has
};

template <class View>
BaseSceneView& MakeScreen(Node& layer) {
  return layer.Add<View>();
}
