#include "game/battle/show/staging/overdrive_view.h"

#include <algorithm>

#include "game/player/user_customize_model.h"
#include "game/player/user_manager.h"

void OverdriveView::Prepare(const Battle& battle, int side, ArenaView& arena) {
  const auto actor = [&](int which) -> StagingView::Actor {
    const CharacterParameters& who = arena.Look(battle, which).Who;
    return {.Appearance = who.AppearanceId, .Attribute = int(who.Attribute), .Name = who.Name};
  };
  const StagedMove* move = StagingOf(arena.Look(battle, side).BurstAttackId);
  if (!move) return;
  Put(Scene(side), {0, 0, Box().W, Box().H});  // a node that was never shown has no size yet, but its pictures need one
  Scene(side).Prepare({.Move = move,
                       .Me = actor(side),
                       .Foe = actor(1 - side),
                       .Background = arena.Background(),
                       .Player = App::Get<UserManager>().GetUser().UserName(),
                       .FromRight = side == 1});
}

void OverdriveView::AfterStep(const Battle& battle, ArenaView& arena) {
  for (const Event& event : battle.Events) {
    // Loads the pictures in burst mode, because the overdrive can follow at any time.
    if (event.What == Event::Boosted) Prepare(battle, event.Side, arena);
    if (event.What == Event::Struck && battle.Invoker == 1 - event.Side) Scene(battle.Invoker).Strike(event.Value);
  }
}

// Leaves both fighters where the scene ended; a fallen one gets up there. Flames that the scene put out stay out.
void OverdriveView::GiveBack(const Battle& battle, int side, ArenaView& arena) {
  arena.Clear();
  arena.Camera().Settle(arena.X(0), arena.X(1));
  for (const int which : {0, 1})
    if (!battle.Fighters[std::size_t(which)].Bursting) arena.Fighter(which).PutOut();
  if (std::ranges::none_of(battle.Fighters, &Fighter::Bursting)) arena.Stage().PutOut();
  if (battle.Fighters[std::size_t(1 - side)].Motion == Motion::Ground)
    arena.Fighter(1 - side).Lie(Scene(side).FoePose());
}

void OverdriveView::Update(const Battle& battle, float part, ArenaView& arena) {
  const int side = battle.Invoker;
  const bool plays = side >= 0 && StagingOf(arena.Look(battle, side).BurstAttackId);
  const int before = std::exchange(_side, plays ? side : -1);
  if (plays && before != side) Prepare(battle, side, arena);
  if (!plays && before >= 0) GiveBack(battle, before, arena);
  for (const int which : {0, 1}) Scene(which).Show(plays && which == side);
  arena.Show(!plays);
  if (!plays) return;
  const std::array<float, 2> rests = arena.Rests(battle);
  BattleCamera seen;
  seen.Settle(rests[0], rests[1]);
  Scene(side).SetHome({.Me = rests[std::size_t(side)],
                       .Foe = rests[std::size_t(1 - side)],
                       .Seen = {.X = seen.X(), .Zoom = seen.Scale()}});
  const float time = float(battle.Fighters[std::size_t(side)].Time);
  Scene(side).Play(battle.CutIn > 0 ? part - float(battle.CutIn) : std::max(0.0f, time - 1 + part));
}
