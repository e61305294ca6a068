#include <algorithm>

#include "game/art/family.h"
#include "game/art/scene.h"

namespace {

// Draws the whole landscape, or one part when the address ends with "/sky" or "/layer0" (far) to "/layer4" (near).
void DrawWhat(const Request& r, const SceneLook& look, std::string_view part) {
  if (part == "sky") return DrawSky(r.To, look, r.Size.X, r.Size.Y);
  if (part.starts_with("layer")) return DrawLayer(r.To, look, std::clamp(part.back() - '0', 0, 4), r.Size.X, r.Size.Y);
  DrawScene(r.To, look, r.Size.X, r.Size.Y);
}

void Scene(const Request& r) { DrawWhat(r, SceneIn(r.Address), r.Address.All.back()); }

// Takes all addresses that no other family knows. The same name always gives the same landscape.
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

std::span<const Family> ScenePictures() { return Families; }
