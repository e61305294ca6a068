#include "game/flow/reading.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/ui/button.h"
#include "game/core/upward.h"
#include "game/flow/scene_manager.h"
#include "game/gacha/show/gacha_pages.h"
#include "game/gui/fighter_view.h"
#include "game/home/show/banner_list_view.h"
#include "game/social/show/navi_chara_controller.h"

namespace {

constexpr float SettleSeconds = 2;  // the time that a screen needs to open and come to rest

// Changes without the player: it moves, speaks or turns pages.
bool IsRestless(const Node& node) {
  return dynamic_cast<const FighterView*>(&node) || dynamic_cast<const NaviCharaController*>(&node) ||
         dynamic_cast<const BannerListView*>(&node) || dynamic_cast<const GachaContentListView*>(&node);
}

void ReadInto(Reading& reading, const Node& node, const Rect& view) {
  if (!node.IsShown() || node.Motion.Alpha <= 0 || IsRestless(node)) return;
  const auto* button = dynamic_cast<const Button*>(&node);
  const std::string text = button ? std::string(button->IsEnabled() ? "" : "grey") : node.Reads();
  const Point at = node.BoxOnScreen().Center();
  const bool isInView = at.X >= 0 && at.Y >= 0 && at.X < view.W && at.Y < view.H;
  const auto round = [](float place) { return int((place + 0.3f) / 4); };  // positions are whole or half units
  if (!text.empty() && isInView) reading[Format("{0} at {1},{2}", node.Name(), round(at.X), round(at.Y))] = text;
  for (const Node* child : node.Children()) ReadInto(reading, *child, view);
}

// Ignores times: "あと3分12秒" equals "あと3分10秒".
std::string WithoutTime(std::string text) {
  const bool tellsTime = std::ranges::any_of(std::initializer_list<std::string_view>{"秒", "分", "時間", ":"},
                                             [&](std::string_view sign) { return text.find(sign) != text.npos; });
  if (tellsTime) std::erase_if(text, [](char letter) { return letter >= '0' && letter <= '9'; });
  return text;
}

std::string At(const Reading& reading, const std::string& place) {
  const auto found = reading.find(place);
  return found == reading.end() ? "nothing" : WithoutTime(found->second);
}

}  // namespace

Reading ReadAll(const Node& screen) {
  Reading reading;
  ReadInto(reading, screen, App::Current().Root().Box());
  return reading;
}

std::string DifferenceToNew(App& app) {
  Player player(app);
  const auto read = [&] {
    const App::Scope scope(app);
    const BaseSceneView* screen = App::Get<GameSceneManager>().CurrentScene();
    return screen ? ReadAll(*screen) : Reading();
  };
  const auto readAnew = [&] {
    {
      const App::Scope scope(app);
      Reload();
    }
    player.Sleep(SettleSeconds);
    return read();
  };
  const Reading before = read(), now = readAnew(), again = readAnew();
  std::map<std::string, int> places;
  for (const Reading* one : {&before, &now}) {
    for (const auto& [place, text] : *one) ++places[place];
  }
  std::string difference;
  for (const auto& [place, count] : places) {
    const std::string was = At(before, place), is = At(now, place);
    const bool hasBeenSeen = was == "NEW" && is == "nothing";
    if (was != is && !hasBeenSeen && is == At(again, place))
      difference += Format("{0}: {1}, anew {2}\n", place, was, is);
  }
  return difference;
}
