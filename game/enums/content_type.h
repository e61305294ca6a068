#pragma once

// The kinds of things in rewards and prices. A "content" is a type with an id and an amount. The compiler names the
// places where a new kind is missing; its name stands in game/player/contents.cpp.
enum class ContentType : int {
  Card = 1,         // a card at its first level
  Contentable = 2,  // a card with fixed levels
  Achievement = 3,  // a title
  Item = 4,
  LoginBonus = 5,
  Mission = 6,  // a group of missions that opens
  LeagueMission = 7,
  Customized = 8,  // a choice for the home screen
  CardFrame = 9,   // room for more cards
};
