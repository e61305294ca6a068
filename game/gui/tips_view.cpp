#include "game/gui/tips_view.h"

#include "engine/base/random.h"
#include "game/master/title_rows.h"

static constexpr float RotationSeconds = 8;

void TipsViewController::Shown() { _rotation = Rotate(); }

void TipsViewController::Hidden() { _rotation.End(); }

Task<> TipsViewController::Rotate() {
  std::vector<TipsModel> tips;
  for (const TipsModel& tip : TipsMasters) tips.push_back(tip);
  Motion.Alpha = tips.empty() ? 0 : 1;  // before there are master data
  for (int next = tips.empty() ? 0 : RandomInt(0, int(tips.size()) - 1); !tips.empty(); ++next) {
    const TipsModel& tip = tips[std::size_t(next) % tips.size()];
    title.Set(tip.TipsTitle);
    description.Set(tip.TipsDetail);
    co_await Seconds(RotationSeconds);
  }
}
