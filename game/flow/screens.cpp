#include "game/flow/screens.h"

#include <algorithm>

#include "game/gui/widget_page.h"

namespace {

template <class View>
BaseSceneView& Make(Node& layer) {
  return layer.Add<View>();
}

constexpr ScreenFacts Screens[] = {
    {.Name = SceneNames::WidgetPage, .Make = &Make<WidgetPage>, .Header = false},
};

}  // namespace

const ScreenFacts* FactsOf(SceneNames scene) {
  const auto found = std::ranges::find(Screens, scene, &ScreenFacts::Name);
  return found == std::end(Screens) ? nullptr : &*found;
}
