#include "game/gui/loading.h"

#include <algorithm>

#include "engine/draw/painter.h"
#include "engine/ui/gauge.h"
#include "game/assets/media_asset_manager.h"
#include "game/core/stage.h"
#include "game/gui/tips_view.h"

namespace {
constexpr float WipeSeconds = 0.25f, FadeSeconds = 0.2f, LampSeconds = 0.2f, TipsAfter = 0.6f, GaugeAfter = 0.6f;
constexpr int Lamps = 5;

// Whether an overlay is needed. Requests from before the front dialog opened do not count, or they would cover it.
bool Counts(const std::set<int>& guards) {
  return std::ranges::any_of(guards, [](int number) { return !App::Get<InputGuards>().Rests(number); });
}

float Toward(float now, float goal, float step) {
  return now < goal ? std::min(now + step, goal) : std::max(now - step, goal);
}
}  // namespace

// The loading animation: five paper lamps that light up in turn.
class LoadingLamps : public Node {
  void Frame(float) override { _time += App::Current().FrameSeconds(); }
  Point ContentSize(Point) override { return {Lamps * 44, 48}; }
  void Draw(Painter& painter) override {
    const int lit = int(_time / LampSeconds) % (Lamps + 2);
    for (int i = 0; i < Lamps; ++i) {
      const PicturePtr lamp = App::Get<Pictures>().Load(i < lit ? "ui/lamp/ready" : "ui/lamp/spent");
      if (lamp) painter.Draw(*lamp, {float(i) * 44, 0, 40, 44});
    }
  }
  float _time = 0;
};

class LoadingOverlay : public Node {
  PARTS(Image, sheet)
  PARTS(LoadingLamps, lamps)
  PARTS(TipsViewController, tips)
  PARTS(Gauge, gauge)
  PARTS(Text, percent)

 public:
  bool IsCovered() const { return _cover >= 1; }

 protected:
  bool TakesTouch() const override { return _cover > 0; }
  bool StopsMotion() override { return true; }  // takes the touch without a tap
  void LateFrame() override {
    const LoadingManager& loading = App::Get<LoadingManager>();
    const float seconds = App::Current().FrameSeconds();
    const bool covers = Counts(loading._scenes);
    if (std::exchange(_isNew, false) && covers) _cover = 1;  // starts closed: there is no old screen to wipe over
    _cover = Toward(_cover, covers ? 1 : 0, seconds / WipeSeconds);
    // Enters from the right and leaves to the left.
    const float way = 1 - At(Ease::InOutQuad, _cover);
    sheet.Motion.Offset.X = covers ? sheet.Box().W * way : -sheet.Box().W * way;
    sheet.Show(_cover > 0);
    _lamps = Toward(_lamps, covers ? IsCovered() : Counts(loading._calls), seconds / FadeSeconds);
    lamps.Motion.Alpha = _lamps;
    _covered = IsCovered() ? _covered + seconds : 0;
    tips.Show(_covered > TipsAfter);  // on short waits there is no time to read them
    ShowDownload(seconds);
  }

 private:
  // Shows the progress when a screen waits for a download of sounds. Short downloads show nothing.
  void ShowDownload(float seconds) {
    const auto share = App::Get<SoundAssetManager>().DownloadProgress();
    _fetching = share && IsCovered() ? _fetching + seconds : 0;
    const bool isSeen = _fetching > GaugeAfter;
    gauge.Show(isSeen), percent.Show(isSeen);
    if (!isSeen) return;
    gauge.SetValue(*share);
    percent.Set(Format("{0}％", int(*share * 100)));
  }

  float _cover = 0, _lamps = 0;
  bool _isNew = true;
  float _covered = 0, _fetching = 0;  // seconds
};

LoadingManager::LoadingManager() : _overlay(App::Get<Stage>().Loading.Add<LoadingOverlay>()) {}

Task<> LoadingManager::Covered() {
  // A dialog above the overlay has to be answered first.
  co_await Until([this] { return _overlay.IsCovered() && Counts(_scenes); });
}

SceneLoading::SceneLoading() : _manager(App::Get<LoadingManager>()), _number(App::Get<InputGuards>().Next()) {
  _manager._scenes.insert(_number);
}
SceneLoading::~SceneLoading() { _manager._scenes.erase(_number); }

Task<> PicturesReady(double patience) {
  co_await Frames(2);
  const double since = App::Current().Now();
  co_await Until([since, patience] { return !App::Get<Pictures>().Busy() || App::Current().Now() - since > patience; });
}

Task<> Drawn(double patience) {
  const SceneLoading loading;
  co_await PicturesReady(patience);
}

Task<> ShowWhole(Node& node, bool hasButtons) {
  constexpr float Unseen = 0.001f;  // at 0 its pictures would not be requested
  constexpr double DrawnWithin = 0.5;
  std::optional<InputBlock> block;
  if (hasButtons) block.emplace();  // a tap would hit what is not in sight yet
  node.Show();
  node.Motion.Alpha = Unseen;
  co_await PicturesReady(DrawnWithin);
  node.Motion.Alpha = 1;
}

ApiLoading::ApiLoading() : _manager(App::Get<LoadingManager>()), _number(App::Get<InputGuards>().Next()) {
  _manager._calls.insert(_number);
}
ApiLoading::~ApiLoading() { _manager._calls.erase(_number); }
