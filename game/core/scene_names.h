// Screens to which nothing is handed over. The others stand in headers of their features, as new ones do.
#pragma once
#include "game/core/screen.h"

namespace SceneNames {
inline constexpr Screen<> BattleShip{"BattleShip"}, Logbo{"Logbo"}, Customize{"Customize"}, Top{"Top"},
    Mypage{"Mypage"}, Friend{"Friend"}, DeckFormation{"DeckFormation"}, Profile{"Profile"},
    CharacterTraining{"CharacterTraining"}, Exhibition{"Exhibition"};
inline constexpr Screen<> WidgetPage{"WidgetPage"};  // for developers
}  // namespace SceneNames
