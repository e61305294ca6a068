#include "game/battle/show/result/quest_mission_element.h"

#include "game/assets/sound_manager.h"
#include "game/gui/ui_effect_manager.h"

void QuestMissionElement::Fill(std::string mission, bool isCleared) {
  Set("back", isCleared ? "ui/row/ready" : "ui/row");
  star.Load(isCleared ? "ui/star/on" : "ui/star/off");
  text.Set(std::move(mission));
  text.Motion.Alpha = isCleared ? 1 : 0.62f;
  stamp.Show(isCleared);
}

Task<> QuestMissionElement::Earn() {
  App::Get<SoundManager>().PlaySe(SeType::MISSION);
  Set("back", "ui/row/ready");
  star.Load("ui/star/on");
  text.Motion.Alpha = 1;
  stamp.Show();
  Run(App::Get<UIEffectManager>().Play(UIEffects::MissionStar, &star));
  co_await Tween(0.26f, Ease::OutBack, [this](float t) {
    star.Motion = {.Scale = Point{1, 1} * (1.9f - 0.9f * t), .Turn = 72 * (1 - t)};
    stamp.Motion = {.Scale = Point{1, 1} * (2.2f - 1.2f * t), .Alpha = std::min(1.0f, t * 1.5f)};
  });
}
