// Popups with sample data, to look at them and try them by name: ./play --open MissionPopup. The samples lie in the
// source of their popup, and the list in game/flow/popups.cpp names their constant:
//
//   extern constexpr PopupSamples MissionSamples = {PlayerSample<MissionPopup, -1>};
#pragma once
#include <initializer_list>
#include <string_view>

#include "engine/scene/kind.h"
#include "game/gui/popup_manager.h"

struct PopupSample {
  std::string_view Name;
  void (*Open)(PopupManager&);
  bool NeedsPlayer = false;  // needs a logged-in player
};
using PopupSamples = std::initializer_list<PopupSample>;

// A popup that is opened with these arguments, if any.
template <class Popup, auto... arguments>
inline constexpr PopupSample Sample{KindName<Popup>(), [](PopupManager& by) { by.Run(by.Open<Popup>(arguments...)); }};
template <class Popup, auto... arguments>
inline constexpr PopupSample PlayerSample{KindName<Popup>(), Sample<Popup, arguments...>.Open, true};
