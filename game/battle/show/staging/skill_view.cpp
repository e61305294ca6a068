#include "game/battle/show/staging/skill_view.h"

#include <algorithm>

#include "game/art/palette.h"

namespace {

constexpr float LeaveSteps = 24;  // after the end of a scene, until its last scrap has landed

const AttackData& AttackOf(const Battle& battle, int side) {
  return DataOf(battle, side).Attacks[std::size_t(battle.Fighters[std::size_t(side)].Attack)];
}

// The skill that wins a wave is shown to its end, before the next wave begins.
bool IsOnStage(const Battle& battle) {
  const bool isBetween = battle.State == BattleState::WaveMove || battle.State == BattleState::PlayerChange;
  return battle.State == BattleState::Play || (isBetween && !IsMatch(battle.Start->Rules));
}

bool UsesSkill(const Battle& battle, int side) {
  return IsOnStage(battle) && battle.Invoker < 0 && battle.Fighters[std::size_t(side)].Motion == Motion::Attack &&
         AttackOf(battle, side).Type == AttackType::SkillAttack;
}

}  // namespace

void SkillView::Join(ArenaView& arena) {
  arena.Drawn.Listen(this, [this](Painter* painter, EffectPlace place) {
    for (const int side : {0, 1})
      if (_runs[std::size_t(side)].Plays) Scene(side).DrawIn(*painter, place);
  });
}

void SkillView::Prepare(const Battle& battle, int side, ArenaView& arena) {
  const CharacterParameters &me = arena.Look(battle, side).Who, &foe = arena.Look(battle, 1 - side).Who;
  const StagedMove* move = StagingOf(arena.Look(battle, side).SkillAttackId);
  if (!move) return;
  Scene(side).Prepare({.Move = move,
                       .Me = {.Appearance = me.AppearanceId, .Attribute = int(me.Attribute), .Name = me.Name},
                       .Foe = {.Appearance = foe.AppearanceId, .Name = foe.Name},
                       .FromRight = side == 1,
                       .Fight = &arena});
}

void SkillView::AfterStep(const Battle& battle, ArenaView& arena) {
  for (const Event& event : battle.Events) {
    const std::size_t side = std::size_t(event.Side);
    // Loads all pictures before the fight begins.
    if (event.What == Event::Opens)
      for (const int each : {0, 1})
        if (!_runs[std::size_t(each)].Plays) Prepare(battle, each, arena);
    if (event.What != Event::AttackStarts || !UsesSkill(battle, event.Side)) continue;
    if (!StagingOf(arena.Look(battle, event.Side).SkillAttackId)) continue;
    if (_runs[side].Plays && !_runs[side].Leaves) Leave(event.Side);
    Prepare(battle, event.Side, arena);
    _runs[side] = {.Clock = float(battle.Step),
                   .Blow = float(StagingOf(arena.Look(battle, event.Side).SkillAttackId)->Hits.back()),
                   .Plays = true};
    const Color light = ToneOf(arena.Fighter(event.Side).Attribute()).Light;
    for (const int ring : {0, 1, 2})
      arena.Effects().PlayRing(arena.Feet(event.Side), light, 300 + 200 * float(ring), 12, 2 * float(ring));
  }
}

// Lowers the stage below the band with the skill's name until the last blow.
void SkillView::MakeRoom(int side, float step, ArenaView& arena) {
  Run& run = _runs[std::size_t(side)];
  const bool isLow = !run.Leaves && step < run.Blow - 1;
  if (isLow) arena.Stage().Dim(0.55f);
  if (std::exchange(run.IsLow, isLow) == isLow) return;
  if (isLow)
    arena.Camera().Hold({.Zoom = std::min(0.88f, arena.Camera().Scale()), .Rise = 62}, 4);
  else if (!_runs[std::size_t(1 - side)].IsLow)  // the other side's band may still be shown
    arena.Camera().LetGo();
}

bool SkillView::Plays() const { return std::ranges::any_of(_runs, &Run::Plays); }

void SkillView::Leave(int side) {
  Scene(side).LetGo();
  _runs[std::size_t(side)].Leaves = true;
}

void SkillView::Update(const Battle& battle, float part, ArenaView& arena) {
  for (const int side : {0, 1}) {
    Run& run = _runs[std::size_t(side)];
    Scene(side).Show(run.Plays);
    if (!run.Plays) continue;
    const Fighter& now = battle.Fighters[std::size_t(side)];
    const float clock = float(battle.Step) + part, passed = clock - std::exchange(run.Clock, clock);
    if (!run.Leaves && !UsesSkill(battle, side)) Leave(side);
    if (run.Leaves)
      run.Step += passed;
    else if (now.Stop == 0)  // during a hit stop the scene stands still, too
      run.Step = std::max(run.Step, float(now.Time) - 1 + part);
    MakeRoom(side, run.Step, arena);
    Scene(side).Play(run.Step);
    const ActionState foe = battle.Fighters[std::size_t(1 - side)].Action;
    if (!run.Leaves) Scene(side).Direct(foe == ActionState::Damage || foe == ActionState::DamageOver);
    const StagedMove* move = StagingOf(arena.Look(battle, side).SkillAttackId);
    if (!IsOnStage(battle) || (run.Leaves && (!move || run.Step > float(move->Length) + LeaveSteps))) run.Plays = false;
  }
}
