#include "game/battle/show/player_hands.h"

#include <algorithm>

#include "game/battle/show/effect_player.h"

namespace {

constexpr int PushedSteps = 45;  // that a pushed button waits: as long as most chains of blows
constexpr int OnTheWay = 5;      // steps that a command may need to reach it
constexpr int CalledSteps = 17;  // from はじめ！ until the fight begins

CmdType CommandOf(TapArea::Gesture gesture, bool isRight) {
  using enum TapArea::Gesture;
  switch (gesture) {
    case Tap:
      return isRight ? CmdType::TapRight : CmdType::None;
    case Press:
      return isRight ? CmdType::LongPress : CmdType::PressLeft;
    case Release:
      return isRight ? CmdType::Release : CmdType::None;
    case FlickLeft:
      return CmdType::FlickLeft;
    case FlickRight:
      return CmdType::FlickRight;
    default:
      return CmdType::None;
  }
}

bool IsReady(const Battle& battle, CmdType button) {
  const Fighter& me = battle.Fighters[0];
  const FighterData& data = DataOf(battle, 0);
  if (button == CmdType::Skill) return me.Recast == 0;
  if (!me.Bursting) return me.Burst >= data.BurstMax;
  return std::ranges::any_of(data.Attacks, [](const AttackData& one) { return one.Type == AttackType::BurstAttack; });
}

// True while the fighter cannot obey a button: it is struck, dashes or charges. The second of two quick taps on the
// burst button is not kept, because it was not meant for the overdrive.
bool IsBusy(const Battle& battle, CmdType pushed) {
  using enum ActionState;
  const Fighter& me = battle.Fighters[0];
  if (battle.State != BattleState::Play || battle.Invoker >= 0) return false;  // then no command is kept
  if (me.Action == Burst) return pushed == CmdType::Skill;
  return me.Action != Wait && me.Action != Attack && (me.Action != Guard || me.Motion != Motion::Guard);
}

}  // namespace

// A button that is not ready does not replace a waiting one.
void PlayerHands::Push(const Battle& battle, CmdType button) {
  if (!IsReady(battle, button)) return;
  _pushed = button;
  _patience = PushedSteps;
}

// Returns the pushed button once the fighter can obey it, or the fight begins. Its patience is limited. Burst mode and
// an overdrive would interrupt a skill, so they wait for its last blow.
CmdType PlayerHands::Pushed(const Battle& battle) {
  if (_onTheWay > 0) --_onTheWay;
  if (_pushed == CmdType::None || battle.State == BattleState::Start) return CmdType::None;
  if (_pushed == CmdType::Overdrive && (_onTheWay > 0 || StrikesWithSkill(battle, 0))) return CmdType::None;
  if (IsBusy(battle, _pushed) && --_patience > 0) return CmdType::None;
  _onTheWay = OnTheWay;
  return std::exchange(_pushed, CmdType::None);
}

// A dash starts from rest only, so a guard ends a step before it.
CmdType PlayerHands::Next(const Battle& battle, TapArea& leftArea, TapArea& rightArea) {
  const CmdType wanted = Wanted(battle, leftArea, rightArea);
  if (std::exchange(_last, wanted) != CmdType::PressLeft || wanted != CmdType::FlickRight) return wanted;
  _flicked = wanted;
  return CmdType::None;
}

CmdType PlayerHands::Wanted(const Battle& battle, TapArea& leftArea, TapArea& rightArea) {
  // Keeps touches shortly before the fight begins for its first step.
  if (battle.State == BattleState::Start && battle.Wait <= CalledSteps) return CmdType::None;
  const bool counts =
      battle.State == BattleState::Play && battle.Invoker < 0;  // else the time of a held finger does not count
  const CmdType right = CommandOf(rightArea.Next(counts ? Steps(1) : 0), true);
  const CmdType left = CommandOf(leftArea.Next(counts ? Steps(1) : 0), false);
  if (const CmdType pushed = Pushed(battle); pushed != CmdType::None) return pushed;
  if (const CmdType flicked = std::exchange(_flicked, CmdType::None); flicked != CmdType::None) return flicked;
  // When both areas are held, the later one counts. A guard goes on when the other area is released.
  const bool guards =
      left == CmdType::PressLeft && leftArea.Held() < rightArea.Held() &&
      (right == CmdType::LongPress || (right == CmdType::Release && battle.Fighters[0].Action == ActionState::Guard));
  return right != CmdType::None && !guards ? right : left;
}
