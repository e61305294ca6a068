#include <algorithm>

#include "game/art/family.h"
#include "game/art/scene.h"

namespace {

template <class T, std::size_t N>
T Named(std::string_view name, const std::string_view (&names)[N]) {
  const auto found = std::ranges::find(names, name);
  return found == std::end(names) ? T(0) : T(found - std::begin(names));
}

// The whole landscape, or with "/sky" or "/layer0" (far) to "/layer4" (near) behind the address one part of it.
void DrawWhat(const Request& r, const SceneLook& look, std::string_view part) {
  if (part == "sky") return DrawSky(r.To, look, r.Size.X, r.Size.Y);
  if (part.starts_with("layer")) return DrawLayer(r.To, look, std::clamp(part.back() - '0', 0, 4), r.Size.X, r.Size.Y);
  DrawScene(r.To, look, r.Size.X, r.Size.Y);
}

void Scene(const Request& r) { DrawWhat(r, SceneIn(r.Address), r.Address.All.back()); }

// A name that nobody foresaw always gives the same landscape.
void Landscape(const Request& r) {
  std::string_view name = r.Address.Whole, part;
  const std::size_t slash = name.rfind('/');
  if (slash != std::string_view::npos && (name.substr(slash) == "/sky" || name.substr(slash).starts_with("/layer"))) {
    part = name.substr(slash + 1);
    name = name.substr(0, slash);
  }
  DrawWhat(r, LandscapeNamed(name), part);
}

constexpr Family Families[] = {
    {"scene/", "", {{1334, 750}}, Scene},
    {"", "", {{1334, 750}}, Landscape},
};

}  // namespace

// If wanted, the horizon and the place of the light follow in per cent: scene/dusk/town/21/56/30.
SceneLook SceneIn(const Words& address) {
  constexpr std::string_view hours[] = {"dawn", "day", "dusk", "night", "mist", "fire", "snow", "void"};
  constexpr std::string_view places[] = {"hills", "town", "shrine", "grove", "cliffs", "ruins"};
  SceneLook look{Named<Hour>(address.At(1), hours), Named<Place>(address.At(2), places),
                 std::max(1, address.Number(3))};
  if (const int horizon = address.Number(4)) look.Horizon = float(horizon) / 100;
  if (const int light = address.Number(5)) look.Light = float(light) / 100;
  return look;
}

std::span<const Family> ScenePictures() { return Families; }
