// Where the player can be. A screen is one constant in a light header of its own, which says what it can be given:
//
//   struct CardToGrow { std::string Card = {}; };
//   namespace SceneNames { inline constexpr Screen<CardToGrow> CharacterStrength{21, "CharacterStrength"}; }
//
//   Go(SceneNames::CharacterStrength({.Card = code}));
//
// Everything has a default, for each screen can also be opened by its name alone.
#pragma once
#include <any>
#include <string_view>
#include <utility>

struct SceneName {
  int Number = -2;  // as master data counts them
  std::string_view Name = {};
  friend constexpr bool operator==(SceneName a, SceneName b) { return a.Number == b.Number; }
};
constexpr std::string_view ToString(SceneName scene) { return scene.Name; }

// A screen with what is given there.
struct Destination {
  Destination(SceneName scene, std::any given = {}) : Scene(scene), Given(std::move(given)) {}
  SceneName Scene;
  std::any Given;
};

struct Nothing {};

template <class T = Nothing>
struct Screen : SceneName {
  constexpr Screen(int number, std::string_view name) : SceneName{number, name} {}
  Destination operator()(T given) const { return {*this, std::move(given)}; }
};
