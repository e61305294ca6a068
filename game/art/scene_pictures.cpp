#include <algorithm>

#include "game/art/family.h"
#include "game/art/scene.h"

namespace {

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

std::span<const Family> ScenePictures() { return Families; }
