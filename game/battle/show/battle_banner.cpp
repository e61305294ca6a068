#include "game/battle/show/battle_banner.h"

void BattleBanner::Say(std::string text, std::string second, bool stays) {
  words.Set(std::move(text));
  small.Set(std::move(second));
  Show();
  _play = Play(stays);
}

Task<> BattleBanner::Play(bool stays) {
  words.Motion.Alpha = small.Motion.Alpha = 1;
  co_await words.Tween(0.18f, Ease::OutCubic, [this](float t) {
    const float scale = 2.6f - 1.6f * t;
    words.Motion.Scale = {scale, scale};
    words.Motion.Alpha = t;
    small.Motion.Offset = {-160 * (1 - t), 0};
    small.Motion.Alpha = t;
  });
  if (stays) co_return;
  co_await Seconds(0.28f);
  co_await words.Tween(0.2f, Ease::InQuad, [this](float t) {
    words.Motion.Scale = {1 + t * 0.4f, 1 + t * 0.4f};
    words.Motion.Alpha = small.Motion.Alpha = 1 - t;
  });
  Hide();
}
