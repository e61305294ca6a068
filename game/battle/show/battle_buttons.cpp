#include "game/battle/show/battle_buttons.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/painter.h"
#include "engine/scene/app.h"
#include "game/assets/sound_manager.h"

namespace {
constexpr float GaugeSteps = 40;  // pictures of a gauge

int StepOf(float value, float max) { return int(std::ceil(std::clamp(value / max, 0.0f, 1.0f) * GaugeSteps)); }
}  // namespace

void SkillButton::UpdateRecastTime(float remain, float max) {
  const bool isRecasting = remain > 0;
  cover.Show(isRecasting);
  time.Show(isRecasting);
  if (!isRecasting) return;
  cover.Load(Format("hud/cover/{0}", StepOf(remain, std::max(max, 0.1f))));
  time.Set(std::to_string(int(std::ceil(remain))));
}

void OverdriveButton::UpdateBurst(float current, float max, bool isBurst, bool hasOverdrive) {
  const bool isFull = current >= max && !isBurst;
  if (isFull && current != _previous && HasSound) App::Get<SoundManager>().PlaySe(BattleSeType::KALTOR_MAX);
  _previous = current;
  _burns = isBurst, _share = current / max;
  _isReady = isFull || (isBurst && hasOverdrive);
  button.Enable(_isReady);
  button.Face().Load(isBurst && hasOverdrive ? "hud/button/special" : "hud/button/burst");
  state.Set(_isReady ? "READY" : Format("{0}%", int(current * 100 / max)));
  gauge.Load(Format("hud/ring/{0}", StepOf(current, max)));
}

void OverdriveButton::BurnIn(int attribute) {
  if (std::exchange(_attribute, attribute) != attribute) _fire.Load(attribute);
}

// The fire sinks with the gauge.
void OverdriveButton::Draw(Painter& painter) {
  painter.Push(Matrix::Move(Box().W / 2, Box().H));
  _fire.Draw(painter, Box().W / 520 * (0.8f + 0.6f * _share));
  painter.Pop();
}

void OverdriveButton::Frame(float seconds) {
  _fire.Advance(seconds, _burns);
  _clock = _isReady ? _clock + seconds : 0;
  const float breath = 1 + 0.03f * std::sin(_clock * 7);
  Motion.Scale = {breath, breath};
}
