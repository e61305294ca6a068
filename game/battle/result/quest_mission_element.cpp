#include "game/battle/result/quest_mission_element.h"

#include "game/battle/data/quest_missions.h"

void QuestMissionElement::Fill(const QuestMissionMainModel& mission, bool isCleared) {
  star.Load(isCleared ? "ui/star/on" : "ui/star/off");
  text.Set(MissionText(mission));
  text.Motion.Alpha = isCleared ? 1 : 0.55f;
  stamp.Show(isCleared);
}
