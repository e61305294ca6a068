#include "game/battle/show/pvp_debug_ui.h"

namespace {

constexpr std::string_view Names[] = {"None",      "TapRight", "FlickRight", "FlickLeft", "PressLeft",
                                      "LongPress", "Release",  "Skill",      "Overdrive"};  // by CmdType

std::string TextOf(const GestureData& gesture) {
  return Format("{0}, {1}", Names[std::size_t(gesture.Cmd)], gesture.State);
}

}  // namespace

void PvpDebugUI::SetMS(double milliseconds) { ms.Set(Format("{0:F1}ms", milliseconds)); }

void PvpDebugUI::SetInputs(const GestureData& first, const GestureData& second) {
  frame1.Set(std::to_string(first.F));
  frame2.Set(std::to_string(second.F));
  cmd1.Set(TextOf(first));
  cmd2.Set(TextOf(second));
}
