#include "game/battle/show/modes/guard_lesson.h"

#include <algorithm>
#include <utility>

#include "game/battle/fight/turn.h"
#include "game/battle/show/in_game_pvp_ui.h"
#include "game/tutorial/show/tutorial_view_manager.h"

namespace {

constexpr int LessonText = 680;     // of m_tutorial
constexpr int BlowsBefore = 2;      // a single blow that is stopped needs no lesson
constexpr int MostGuardSteps = 60;  // enough for the charge and the blow

TutorialViewManager& Guide() { return App::Get<TutorialViewManager>(); }

bool Happened(const Battle& battle, Event::Kind what) {
  return std::ranges::any_of(battle.Events,
                             [what](const Event& event) { return event.What == what && event.Side == 1; });
}

// False when the blow that was stopped has ended the round, and during an overdrive: then a held button does not count,
// so the lesson would never end.
bool CanObey(const Battle& battle) { return battle.State == BattleState::Play && battle.Invoker < 0; }

bool HasBrokenGuard(const Battle& battle) {
  const auto& attacks = DataOf(battle, 0).Attacks;
  return std::ranges::any_of(battle.Events, [&](const Event& event) {
    return event.What == Event::GuardBroken && event.Side == 1 &&
           attacks[std::size_t(event.Id)].Type == AttackType::ChargeAttack;
  });
}

}  // namespace

bool GuardLesson::Teach(const Battle& battle, CmdType touched, InGamePvpUI& hud) {
  if (_isKnown.Get()) return false;
  if (HasBrokenGuard(battle)) return _isKnown.Set(1), false;
  if (!_isAsking) {
    if (!Happened(battle, Event::Guarded) || ++_guarded < BlowsBefore || !CanObey(battle)) return false;
    _isAsking = true;
    Guide().Point(LessonText, &hud.attackButton, TutorialViewManager::Gesture::Hold);
  }
  if (touched != CmdType::LongPress) return true;
  Stop();
  _guardSteps = MostGuardSteps;
  return false;
}

void GuardLesson::Stop() {
  if (std::exchange(_isAsking, false)) Guide().HideNaviText();
}

bool GuardLesson::HoldsGuard(const Battle& battle) {
  if (Happened(battle, Event::GuardBroken) || Happened(battle, Event::Struck)) _guardSteps = 0;
  return _guardSteps > 0 && _guardSteps-- > 0;
}
