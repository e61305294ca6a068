#pragma once

// What a reward or a price consists of. With an id and an amount it makes a "content".
enum class ContentType : int {
  Card = 1,         // a card at its first level
  Contentable = 2,  // a card with fixed levels
  Achievement = 3,  // a title
  Item = 4,
  LoginBonus = 5,
  Mission = 6,  // a group of missions, as the next one
  LeagueMission = 7,
  Customized = 8,  // something for the home screen
  CardFrame = 9,   // room for more cards
};
