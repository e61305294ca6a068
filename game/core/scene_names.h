// Screens to which nothing is handed over. The others stand in headers of their features, as new ones do.
#pragma once
#include "game/core/screen.h"

namespace SceneNames {
inline constexpr Screen<> BattleShip{-1, "BattleShip"}, Logbo{1, "Logbo"}, Customize{2, "Customize"}, Top{6, "Top"},
    Mypage{7, "Mypage"}, Friend{13, "Friend"}, DeckFormation{18, "DeckFormation"}, Profile{19, "Profile"},
    CharacterTraining{23, "CharacterTraining"}, Exhibition{27, "Exhibition"};
inline constexpr Screen<> WidgetPage{1000, "WidgetPage"};  // for developers
}  // namespace SceneNames
