// The names of the screens. Each is one constant in a small header, which also declares what the screen can be given:
//
//   struct CardToGrow { std::string Card = {}; };
//   namespace SceneNames { inline constexpr Screen<CardToGrow> CharacterStrength{"CharacterStrength"}; }
//
//   Go(SceneNames::CharacterStrength({.Card = code}));
//
// All members have defaults, because each screen can also be opened by its name alone.
#pragma once
#include <any>
#include <string_view>
#include <utility>

struct SceneName {
  std::string_view Name = {};
  friend constexpr bool operator==(SceneName a, SceneName b) = default;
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
  explicit constexpr Screen(std::string_view name) : SceneName{name} {}
  Destination operator()(T given) const { return {*this, std::move(given)}; }
};
