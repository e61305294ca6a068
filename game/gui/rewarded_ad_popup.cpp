#include "game/gui/rewarded_ad_popup.h"

#include "engine/base/format.h"
#include "engine/device/random.h"
#include "game/assets/sound_manager.h"
#include "game/gui/popup_samples.h"

namespace {

constexpr int SecondsToWatch = 10;

struct Spot {
  const char *Place = "", *Headline = "", *Line = "";
  int Left = 0, Right = 0;  // of the two fighters
  const char *LeftMove = "", *RightMove = "";
};
const std::vector<Spot> Spots = {
    {"scene/night/town/7", "ガチャ", "灯籠の下で、新しい仲間が待っています。", 1011, 1021, "win", "skill"},
    {"scene/dusk/shrine/3", "蒼穹闘技祭", "腕に覚えのある者よ、集え。", 1061, 1081, "strong", "guard"},
    {"scene/dawn/hills/12", "修行", "留守のあいだも、仲間は強くなります。", 1041, 1111, "attack3", "charge"},
    {"scene/day/grove/5", "同盟", "ひとりより、みんなで。", 1121, 1181, "win", "win"},
};

struct Silence {
  Silence() { App::Get<SoundManager>().StopAllAtoms(); }
  Silence(const Silence&) = delete;
  ~Silence() { App::Get<SoundManager>().ResumeAllAtoms(); }
};

}  // namespace

void RewardedAdPopup::Created() {
  Options.TapCloses = false;
  Options.OpeningSe = Options.ClosingSe = SeType::None;
  const Spot spot = PickAtRandom(Spots);
  place.Load(spot.Place);
  headline.Set(spot.Headline);
  line.Set(spot.Line);
  left.Load(spot.Left);
  right.Load(spot.Right);
  right.Mirrored = true;
  Run(Act(spot.LeftMove, spot.RightMove));
  countdown.Set(Format("あと{0}秒", SecondsToWatch));
  receiveButton.Hide();
  receiveButton.OnClick([this] { Reply(true); });
}

void RewardedAdPopup::OnOpen() { Run(CountDown()); }

Task<> RewardedAdPopup::CountDown() {
  for (int seconds = SecondsToWatch; seconds > 0; --seconds) {
    countdown.Set(Format("あと{0}秒", seconds));
    co_await Seconds(1, Clock::Unscaled);
  }
  countdown.Hide();
  receiveButton.Show();
}

Task<> RewardedAdPopup::Act(const char* leftMove, const char* rightMove) {
  for (;;) {
    for (const auto& [doll, move] : {std::pair(&left, leftMove), std::pair(&right, rightMove)}) {
      doll->Play(move);
      co_await Seconds(1.3f);
      doll->Play("wait");
      co_await Seconds(0.5f);
    }
  }
}

Task<bool> ShowAdMove() {
  const Silence silence;
  co_return (co_await Open<RewardedAdPopup>()).value_or(false);
}

extern constexpr PopupSamples RewardedAdSamples = {{"RewardedAdPopup", [](PopupManager& by) { by.Run(ShowAdMove()); }}};
