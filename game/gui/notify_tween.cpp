#include "game/gui/notify_tween.h"

#include <algorithm>

#include "game/core/stage.h"
#include "game/gui/popup_samples.h"

namespace {

constexpr float SlideSeconds = 0.25f, RestSeconds = 2.5f, Way = 130, Header = 90;

// The queue of notices.
class Notices : public Manager {
 public:
  Task<> Show(std::string message) {
    const int number = _asked++;
    co_await Until([this, number] { return _shown == number && *Breaks == 0; });
    const Ref<NotifyTween> strip = App::Get<Stage>().Alerts.Add<NotifyTween>();
    strip->Run(strip->StartAnimate(std::move(message)));
    co_await Until([strip] { return !strip; });
    ++_shown;
  }
  const std::shared_ptr<int> Breaks = std::make_shared<int>(0);

 private:
  int _asked = 0, _shown = 0;
};

}  // namespace

NoticeBreak::NoticeBreak() : _count(App::Get<Notices>().Breaks) { ++*_count; }

Task<> NotifyTween::StartAnimate(std::string message) {
  text.Set(std::move(message));
  // Below the header. Without a header it slides less far, so as not to cover the screen's own title.
  const float rest = std::ranges::any_of(App::Get<Stage>().Header.Children(), &Node::IsShown) ? 0 : -Header;
  const auto slide = [this, rest](float from, float to) {
    return Tween(
        SlideSeconds, Ease::InOutBack,
        [this, from = from + rest, to = to + rest](float t) { Motion.Offset.Y = from + (to - from) * t; },
        Clock::Unscaled);
  };
  co_await slide(-Way, 0);
  co_await Seconds(RestSeconds);
  co_await slide(0, -Way);
  Destroy();
}

Task<> Notify(std::string message) { return App::Get<Notices>().Show(std::move(message)); }

extern constexpr PopupSamples NotifySamples = {
    {"NotifyTween", [](PopupManager& by) { by.Run(Notify("修行エリア「鬼火山のふもと」が解放されました。")); }}};
