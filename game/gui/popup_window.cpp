#include "game/gui/popup_window.h"

#include "engine/scene/app.h"
#include "engine/ui/scroll_view.h"
#include "game/assets/sound_manager.h"
#include "game/gui/popup_manager.h"

namespace {
constexpr float InSeconds = 0.3f, OutSeconds = 0.2f;

// The button that Enter presses: the gold one. Those in lists belong to the rows.
Button* GoldButton(const Node& node) {
  for (auto child = node.Children().rbegin(); child != node.Children().rend(); ++child) {
    if (!(*child)->IsShown() || dynamic_cast<ScrollView*>(*child)) continue;
    auto* button = dynamic_cast<Button*>(*child);
    if (button && button->Face().Address() == "ui/button/primary") return button;
    if (Button* found = GoldButton(**child)) return found;
  }
  return nullptr;
}
}  // namespace

PopupWindowBase::PopupWindowBase() {
  closeButton.OnClick([this] { Close(); });
  backMaskButton.OnClick([this] { Close(); });
  batuButton.OnClick([this] { Dismiss(); });
}

void PopupWindowBase::Dismiss() {
  if (closeButton.IsVisible())
    closeButton.Tap();
  else if (Options.TapCloses)
    Close();
}

void PopupWindowBase::Confirm() {
  if (Button* gold = GoldButton(*this))
    gold->Tap();
  else if (closeButton.IsVisible())
    closeButton.Tap();
}

void PopupWindowBase::Start() {
  PopupWillOpen();
  _front.emplace();
  App::Get<PopupManager>().Push(*this);
  Show();
  batuButton.Show(CanDismiss());
  if (closeButton.IsVisible()) batuButton.ClickSe = SeType::None;  // it presses closeButton, which has a sound
  Run(Opening());
  App::Get<SoundManager>().PlaySe(Options.OpeningSe);
}

Task<> PopupWindowBase::Opening() {
  if (Options.AnimatesOpening) co_await ScaleIn();
  OnOpen();
}

Task<> PopupWindowBase::ScaleIn() { return Scale(0, 1, InSeconds, Ease::OutBack); }
Task<> PopupWindowBase::ScaleOut() { return Scale(Motion.Scale.X, 0, OutSeconds, Ease::InBack); }

// Only the newest animation applies: a popup can be covered while it still opens.
Task<> PopupWindowBase::Scale(float from, float to, float seconds, Ease ease) {
  InputBlock block;
  Motion.Scale = {from, from};
  const auto follow = [this, from, to, motion = ++_motions](float t) {
    const float now = from + (to - from) * t;
    if (motion == _motions) Motion.Scale = {now, now};
  };
  co_await Tween(seconds, ease, follow, Clock::Unscaled);
}

void PopupWindowBase::Close() {
  if (std::exchange(_closing, true)) return;
  App::Get<SoundManager>().PlaySe(Options.ClosingSe);
  Run(Closing());
}

void PopupWindowBase::CloseImmediately() {
  if (!std::exchange(_closing, true)) Leave();
}

Task<> PopupWindowBase::Closing() {
  if (Options.AnimatesClosing) co_await ScaleOut();
  Leave();
}

// The task that opened the popup continues in this frame and may still read it. Then it is destroyed.
void PopupWindowBase::Leave() {
  Hide();
  _front.reset();
  _isLeft = true;
  _left.Raise();
}

Task<std::any> PopupWindowBase::Result() {
  if (!_isLeft) co_await _left.Next();
  co_return std::move(_answer);
}
