#include "game/flow/popups.h"

#include <algorithm>

#include "game/gui/dialogs.h"

namespace {

struct PopupSample {
  std::string_view Name;
  void (*Open)(PopupManager&);
};

constexpr PopupSample Samples[] = {
    {"MessagePopup", [](PopupManager& by) { by.Run(Tell("お知らせ", "プレゼントが届きました。")); }},
    {"ConfirmPopup", [](PopupManager& by) { by.Run(Ask("確認", "この内容でよろしいですか？", "決定")); }},
};

}  // namespace

bool OpenPopup(std::string_view name) {
  const auto found = std::ranges::find(Samples, name, &PopupSample::Name);
  if (found == std::end(Samples)) return false;
  found->Open(App::Get<PopupManager>());
  return true;
}
