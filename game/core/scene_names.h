// Screens to which nothing is handed over. The others stand in headers of their features, as new ones do.
#pragma once
#include "game/core/screen.h"

namespace SceneNames {
inline constexpr Screen<> BattleShip{-1, "BattleShip"}, Logbo{1, "Logbo"}, Customize{2, "Customize"}, Top{6, "Top"},
    Mypage{7, "Mypage"}, InGame{10, "InGame"}, InGameResult{11, "InGameResult"}, Friend{13, "Friend"},
    DeckFormation{18, "DeckFormation"}, Profile{19, "Profile"}, CharacterTraining{23, "CharacterTraining"},
    Exhibition{27, "Exhibition"};
inline constexpr Screen<> WidgetPage{1000, "WidgetPage"}, StagingPage{1001, "StagingPage"};  // for who builds the game
}  // namespace SceneNames
