#pragma once
#include <string>

// What is known of a character when it is drawn.
struct Person {
  int Id = 0, Race = 1, Attribute = 10, Rarity = 100, Attitude = 1, Style = 0;
  int Appearance = 0;  // its clothes; 0: the usual ones
  std::string Nickname = {}, Name = {};
  bool operator==(const Person&) const = default;
};

// Somebody whom a number chooses, where nobody is known.
Person StrangerNumbered(int number);
