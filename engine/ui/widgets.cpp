// The widgets that a layout can name without a part of the class.
#include "engine/scene/layout.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/gauge.h"
#include "engine/ui/input_field.h"
#include "engine/ui/list.h"
#include "engine/ui/toggle.h"

namespace {
// A group that cuts off what lies outside its box.
class Clip : public Node {
  bool Clips() const override { return true; }
};

struct Maker : Node {
  template <class T>
  static std::unique_ptr<Node> New() {
    return std::unique_ptr<Node>(new T(Make<T>(static_cast<Node*>(nullptr), "", true)));
  }
};

constexpr std::pair<std::string_view, std::unique_ptr<Node> (*)()> Widgets[] = {
    {"Text", &Maker::New<Text>},         {"Image", &Maker::New<Image>},      {"Button", &Maker::New<Button>},
    {"Scroll", &Maker::New<ScrollView>}, {"Clip", &Maker::New<Clip>},        {"Toggle", &Maker::New<Toggle>},
    {"Choice", &Maker::New<Choice>},     {"Tabs", &Maker::New<Tabs>},        {"Gauge", &Maker::New<Gauge>},
    {"Slider", &Maker::New<Slider>},     {"Input", &Maker::New<InputField>}, {"Dropdown", &Maker::New<Dropdown>},
};
}  // namespace

std::unique_ptr<Node> MakeWidget(std::string_view tag) {
  for (const auto& [name, make] : Widgets) {
    if (name == tag) return make();
  }
  return nullptr;
}
