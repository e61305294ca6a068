#include "game/battle/show/paper_fire.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "engine/draw/painter.h"
#include "engine/scene/app.h"

void PaperFire::Load(int attribute) {
  for (std::size_t i = 0; i < _sheets.size(); ++i)
    _sheets[i] = App::Get<Pictures>().Load(Format("effect/flame/{0}/{1}", attribute, i));
}

void PaperFire::Advance(float seconds, bool burns) {
  _clock += seconds;
  _grown = std::clamp(_grown + (burns ? 6.0f : -4.0f) * seconds, 0.0f, 1.0f);
}

void PaperFire::Draw(Painter& painter, float size) const {
  if (_grown <= 0) return;
  const float grown = _grown * (1.2f - 0.2f * _grown) * size;
  for (std::size_t i = 0; i < _sheets.size(); ++i) {
    if (!_sheets[i]) continue;
    const float sway = 0.06f * std::sin(_clock * (7 + 1.7f * float(i)) + float(i) * 2);
    const Point box = _sheets[i]->Facts.Size;
    painter.Push(Matrix{grown, 0, sway * size, grown * (1 + sway), 0, 0});
    painter.Draw(*_sheets[i], {-box.X / 2, 8 - box.Y, box.X, box.Y});
    painter.Pop();
  }
}
