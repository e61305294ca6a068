#include "game/gui/popup_window.h"

#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"
#include "game/gui/popup_manager.h"

namespace {
constexpr float InSeconds = 0.3f, OutSeconds = 0.2f;
}

PopupWindowBase::PopupWindowBase() {
  for (Button* button : {static_cast<Button*>(&closeButton), static_cast<Button*>(&batuButton), &backMaskButton}) {
    button->OnClick([this] { Close(); });
  }
}

void PopupWindowBase::Start() {
  PopupWillOpen();
  _front.emplace();
  App::Get<PopupManager>().Push(*this);
  Show();
  Run(Opening());
  App::Get<SoundManager>().PlaySe(Options.OpeningSe);
}

Task<> PopupWindowBase::Opening() {
  if (Options.AnimatesOpening) co_await ScaleIn();
  OnOpen();
}

Task<> PopupWindowBase::ScaleIn() {
  InputBlock block;
  Motion.Scale = {0, 0};
  co_await ScaleTo(1, InSeconds, Ease::OutBack, Clock::Unscaled);
}

Task<> PopupWindowBase::ScaleOut() {
  InputBlock block;
  co_await ScaleTo(0, OutSeconds, Ease::InBack, Clock::Unscaled);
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

// The opener goes on in this frame, while the popup still stands; then it is destroyed.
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
