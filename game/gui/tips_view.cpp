#include "game/gui/tips_view.h"

#include "engine/device/random.h"
#include "game/master/title_rows.h"

static constexpr float RotationSeconds = 8;

static std::vector<const TipsModel*> AllTips() {
  std::vector<const TipsModel*> tips;
  for (const TipsModel& tip : TipsMasters) tips.push_back(&tip);
  return tips;
}

void TipsViewController::Shown() { _rotation = Rotate(); }

void TipsViewController::Hidden() { _rotation.End(); }

Task<> TipsViewController::Rotate() {
  Motion.Alpha = 0;
  co_await Until([] { return !AllTips().empty(); });  // a new player has no master data yet
  Motion.Alpha = 1;
  const auto tips = AllTips();
  for (int next = RandomInt(0, int(tips.size()) - 1);; ++next) {
    const TipsModel& tip = *tips[std::size_t(next) % tips.size()];
    title.Set(tip.TipsTitle);
    description.Set(tip.TipsDetail);
    co_await Seconds(RotationSeconds);
  }
}
