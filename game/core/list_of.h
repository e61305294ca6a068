// A list of constants that are defined in other sources, each beside what it describes:
//
//   LIST_OF(const ScreenFacts, Screens, GuildScreen, LeagueScreen);  // here
//   extern constexpr ScreenFacts LeagueScreen{…};                    // in league_view.cpp
//
// The linker reports a constant that is missing or defined twice. Functions can be listed, too.
#pragma once
#include <functional>

#define LIST_OF(Type, name, ...) \
  extern Type __VA_ARGS__;       \
  static constexpr std::reference_wrapper<Type> name[] = {__VA_ARGS__}
