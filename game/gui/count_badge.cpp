#include "game/gui/count_badge.h"

void CountBadge::SetCount(int count) { Say(count > 99 ? "+99" : std::to_string(count), count > 0); }

void CountBadge::Say(std::string sign, bool on) {
  if (on && !IsShown()) _pop = Pop();
  Set(std::move(sign));
  Show(on);
}

Task<> CountBadge::Pop() {
  Motion.Scale = {0, 0};
  co_await ScaleTo(1, 0.25f, Ease::OutBack, Clock::Unscaled);
}
