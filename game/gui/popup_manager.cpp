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

// The second of two quick taps was meant for what lay there before.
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
  if (goes) before->ToFront();  // it leaves in front of the mask, and not as a blurred picture on it
  popup.ToFront();
}

// Takes a popup that has closed from the stack, with those that close along, and shows the next one again. What lies
// below may show what has changed by it.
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
  wasInFront ? ShowTop() : _mask.Renew();  // what opened while it closed is there already
}

void PopupManager::ShowTop() {
  if (_stack.empty() || _mask.Below()) _veil.Follow(_mask);  // without a picture both would dim what lies around
  _mask.Renew();
  _mask.Show(!_stack.empty());
  if (_stack.empty()) return;
  _changedAt = App::Current().Now();
  PopupWindowBase& top = *_stack.back();
  _mask.ToFront();
  top.ToFront();
  _veil.ToFront();
  if (!top.Options.KeepsDisplay) top.ToFront();  // it was not in the blurred picture, and opens anew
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
    const bool isCovered = !_stack.empty();  // by a dialog that has opened meanwhile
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
