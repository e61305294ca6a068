#include "game/gui/popup_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/core/record_changes.h"
#include "game/gui/popup_mask.h"

PopupManager::PopupManager()
    : _mask(App::Get<Stage>().Popups.Add<PopupMask>()), _veil(App::Get<Stage>().Popups.Add<PopupVeil>()) {
  _mask.Hide();
  _veil.Hide();
  _mask.Tapped.Listen(this, [this] { TapMask(); });
}

PopupWindowBase* PopupManager::Top() const {
  return _stack.empty() || _stack.back()->IsClosing() ? nullptr : _stack.back();
}

// Ignores a tap right after a window has opened or closed: it was meant for what was there before.
void PopupManager::TapMask() {
  constexpr double GuardSeconds = 0.5;
  PopupWindowBase* top = Top();
  if (top && top->Options.TapCloses && App::Current().Now() - _changedAt >= GuardSeconds) top->Dismiss();
}

void PopupManager::Push(PopupWindowBase& popup) {
  PopupWindowBase* before = _stack.empty() ? nullptr : _stack.back();
  const bool goes = before && (before->IsClosing() || !before->Options.KeepsDisplay);
  if (goes && !before->IsClosing()) before->Run(before->ScaleOut());
  _stack.push_back(&popup);
  _changedAt = App::Current().Now();
  _veil.Hide();
  _mask.Show();
  _mask.ToFront();
  _mask.Renew();
  if (goes)
    before->ToFront();  // its closing animation stays visible, and does not become part of the blurred background
  popup.ToFront();
}

// Removes a closed popup and those that close with it, and shows the next one. Then the screen and popups below update
// themselves.
void PopupManager::Remove(PopupWindowBase& popup) {
  RecordChanged();
  if (std::erase(_aside, &popup) > 0) return popup.Destroy();
  const auto found = std::ranges::find(_stack, &popup);
  if (found == _stack.end()) {
    Log::Error("ポップアップリストに無いポップアップを閉じようとしてます");
    return;
  }
  const std::size_t at = std::size_t(found - _stack.begin());
  const bool all = popup.Options.ClosesAll;
  const std::size_t first = all ? 0 : at - std::min(at, std::size_t(popup.Options.ClosesBelow));
  const std::size_t last = all ? _stack.size() - 1 : at;
  const bool wasInFront = last + 1 == _stack.size();
  const std::vector gone(_stack.begin() + std::ptrdiff_t(first), _stack.begin() + std::ptrdiff_t(last) + 1);
  _stack.erase(_stack.begin() + std::ptrdiff_t(first), _stack.begin() + std::ptrdiff_t(last) + 1);
  for (PopupWindowBase* closed : gone) closed->Destroy();
  wasInFront ? ShowTop() : _mask.Renew();  // else a newer popup is in front already
}

void PopupManager::ShowTop() {
  if (_stack.empty() || _mask.Below())
    _veil.Follow(_mask);  // only with a blurred picture; two dimmed layers would be too dark
  _mask.Renew();
  _mask.Show(!_stack.empty());
  if (_stack.empty()) return;
  _changedAt = App::Current().Now();
  PopupWindowBase& top = *_stack.back();
  _mask.ToFront();
  top.ToFront();
  _veil.ToFront();
  if (!top.Options.KeepsDisplay) top.ToFront();  // it is not part of the blurred background
  if (top.IsClosing()) return;
  top.Show();
  if (!top.Options.KeepsDisplay) top.Run(top.ScaleIn());
}

void PopupManager::CloseAndDestroyCurrentOpenedPopup() {
  if (!_stack.empty()) Remove(*_stack.back());
}

void PopupManager::CloseAndDestroyAllPopup() {
  for (PopupWindowBase* popup : std::exchange(_stack, {})) popup->Destroy();
  DestroyPutAside();
  _mask.Hide();
}

void PopupManager::DestroyPutAside() {
  for (PopupWindowBase* popup : std::exchange(_aside, {})) popup->Destroy();
}

void PopupManager::ToggleCurrentPopupActiveSelf(bool shown) {
  if (shown) {
    if (_aside.empty()) return;
    const bool isCovered = !_stack.empty();  // a dialog has opened in the meantime
    if (isCovered && !_aside.back()->Options.KeepsDisplay) _aside.back()->Motion.Scale = {};
    for (PopupWindowBase* popup : _aside) popup->Show();
    _stack.insert(_stack.begin(), _aside.begin(), _aside.end());
    _aside.clear();
    return isCovered ? _mask.Renew() : ShowTop();
  }
  DestroyPutAside();
  _aside = std::exchange(_stack, {});
  for (PopupWindowBase* popup : _aside) popup->Hide();
  _mask.Hide();
}
