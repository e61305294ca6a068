#pragma once
#include <string>

// What a doll is drawn from.
struct Person {
  int Id = 0, Race = 1, Attribute = 10, Rarity = 100, Attitude = 1, Style = 0;
  int Appearance = 0;  // the clothes; 0: the usual ones
  std::string Nickname = {}, Name = {};
  bool operator==(const Person&) const = default;
};

// A character chosen by a number, for places where none is known.
Person StrangerNumbered(int number);
