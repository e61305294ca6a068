// What the events of a battle set off on the stage.
#include <algorithm>
#include <cmath>

#include "game/art/palette.h"
#include "game/assets/sound_manager.h"
#include "game/battle/build/staged_move.h"
#include "game/battle/show/arena_view.h"

namespace {

const AttackData& AttackOf(const Battle& battle, int side, int index) {
  return DataOf(battle, side).Attacks[std::size_t(index)];
}

// The camera movement and the effects of a blow, by its weight.
struct Impact {
  float Zoom;  // of the camera: more than now, or above 1 the zoom itself
  float Tilt, Rest;
  float Shake, ShakeSteps;
  float Star, Number;
  int Scraps;
  float Tear, Lines;  // how large the hole in the backdrop is; steps
};
constexpr Impact Impacts[] = {{0, 0, 0, 0, 1, 0.4f, 54, 6, 0, 0},
                              {0, 0, 0, 4, 3, 0.4f, 54, 6, 0, 0},
                              {0.06f, 2, 4, 8, 5, 0.55f, 66, 12, 0, 5},
                              {1.26f, 5, 9, 14, 8, 0.72f, 92, 30, 760, 11},
                              {0, 0, 0, 8, 3, 0.5f, 54, 12, 0, 0}};
static_assert(std::size(Impacts) == std::size_t(Weight::Overdrive) + 1);

// From the fifth hit of a chain on, the effects grow with each hit.
Impact ImpactOf(Weight how, int hits) {
  Impact impact = Impacts[int(how)];
  const int more = how == Weight::Overdrive ? 0 : std::clamp(hits - 4, 0, 8);
  if (more == 0) return impact;
  impact.Zoom = impact.Zoom > 1 ? std::min(1.3f, impact.Zoom + 0.03f * float(more)) : impact.Zoom + 0.03f;
  impact.Tilt = std::max(impact.Tilt, 2.0f) * (hits % 2 ? -1.0f : 1.0f);
  impact.Rest = std::max(impact.Rest, 3.0f);
  impact.Star += 0.05f * float(more);
  impact.Number = std::min(112.0f, impact.Number + 6 * float(more));
  impact.Scraps += 3 * more;
  if (impact.Tear > 0) impact.Tear *= hits >= 10 ? 2.3f : 1 + 0.15f * float(more);
  return impact;
}

// Limits the shot so that both fighters stay in the picture.
CameraShot WithBoth(CameraShot shot, float seen, float other) {
  constexpr float Wide = 13.3f, Doll = 1.8f;  // world units: of the picture at zoom 1, of half a fighter
  const float zoom = std::min(*shot.Zoom, Wide / (std::abs(other - seen) + 2 * Doll)), reach = Wide / zoom / 2 - Doll;
  shot.X = std::clamp(*shot.X, other - reach, other + reach);
  shot.Zoom = zoom;
  return shot;
}

// The path of each tool: for the first, second and third stroke, and for a strong one.
using Stroke = EffectPlayer::Stroke;
constexpr Stroke Strokes[][4] = {{Stroke::Sweep, Stroke::Rise, Stroke::Fall, Stroke::Sweep},
                                 {Stroke::Thrust, Stroke::Sweep, Stroke::Fall, Stroke::Thrust},
                                 {Stroke::Gust, Stroke::Rise, Stroke::Gust, Stroke::Gust},
                                 {Stroke::Sweep, Stroke::Rise, Stroke::Fall, Stroke::Fall},
                                 {Stroke::Sweep, Stroke::Rise, Stroke::Sweep, Stroke::Fall},
                                 {Stroke::Jab, Stroke::Jab, Stroke::Rise, Stroke::Jab}};
constexpr int Hammer = 3;

bool IsStrong(AttackType type) {
  return type == AttackType::ChargeAttack || type == AttackType::SkillAttack || type == AttackType::BurstAttack;
}

}  // namespace

void ArenaView::Hear(const Battle& battle, const Event& event) {
  auto& sound = App::Get<SoundManager>();
  BattleFighter& who = Fighter(event.Side);
  switch (event.What) {
    case Event::Entered:
      who.Enter(Look(battle, event.Side));
      who.PrepareGhosts(_effects);
      _places[std::size_t(event.Side)] = battle.Fighters[std::size_t(event.Side)].X;
      _lifts[std::size_t(event.Side)] = _liftsBefore[std::size_t(event.Side)] = 0;
      return;
    case Event::Opens:
      if (event.Id > 0 && battle.BeginsRound) {  // in the dark
        const auto rests = Rests(battle);
        _camera.Settle(rests[0], rests[1]);
      }
      return ShowRound(event.Id);
    case Event::MotionStarts:
      return ShowMotion(battle, event);
    case Event::AttackStarts: {
      const FighterLook::Attack& look = Look(battle, event.Side).Attacks[std::size_t(event.Id)];
      const AttackType type = AttackOf(battle, event.Side, event.Id).Type;
      who.Start(look, type);
      who.ToFront();
      _cues[std::size_t(event.Side)] = 0;
      _began[std::size_t(event.Side)] = battle.Step;
      if (type == AttackType::BurstAttack) {
        const int overdrive = Look(battle, event.Side).BurstAttackId;
        return StagingOf(overdrive) ? void() : sound.PlayOverdriveSe(overdrive);  // a scene sounds by itself
      }
      if (!IsDecided(battle)) sound.PlaySe(BattleSeType::ATTACK, look.AttackSound);  // else nobody sees it
      return;
    }
    case Event::Struck:
      return ShowBlow(battle, event);
    case Event::Guarded:
    case Event::GuardBroken:
      return ShowGuard(event);
    case Event::Down:
      return ShowDown(event);
    case Event::Boosted:
      who.SetBoost(true);
      _burner = event.Side;
      _stage.Cheer(0.9f);
      _effects.PlayTear(Chest(event.Side) - Point{0, 120}, 1100, who.Attribute(), 22);
      for (int i : {0, 1, 2})
        _effects.PlayRing(Feet(event.Side), ToneOf(who.Attribute()).Light, 190 + 155 * float(i), 14, 3 * float(i));
      _effects.PlayScraps(Chest(event.Side), 40, who.Attribute(), 1.3f);
      _camera.Punch(CloseUp(battle, event.Side), 15);
      _camera.Shake(18, 10);
      return Flash(0.6f);
    case Event::BoostEnded:
      return who.SetBoost(false);
    default:
      return;
  }
}

void ArenaView::ShowMotion(const Battle& battle, const Event& event) {
  auto& sound = App::Get<SoundManager>();
  using enum ::Motion;
  const ::Motion motion = ::Motion(event.Id);
  BattleFighter& who = Fighter(event.Side);
  who.Start(motion, HpShareOf(battle, event.Side) < LowHp);
  const Point feet = Feet(event.Side);
  if (motion == Step) sound.PlaySe(BattleSeType::MOVE_STEP), _effects.PlayDust(feet, -who.Facing(), 4);
  if (motion == BackStep) sound.PlaySe(BattleSeType::MOVE_BACK_STEP), _effects.PlayDust(feet, who.Facing(), 4);
  if (motion == Charge)
    sound.PlaySe(BattleSeType::CHARGE), _effects.PlayRing(feet, ToneOf(who.Attribute()).Light, 170, 10);
  if (motion == Burst)
    sound.PlaySe(BattleSeType::KALTOR_BOOST), _effects.PlayRing(feet, ToneOf(who.Attribute()).Light, 240, 14);
}

// Aims at where both will stand: a burst pushes the opponent away, and both may burst at once.
CameraShot ArenaView::CloseUp(const Battle& battle, int side) {
  const float facing = Fighter(side).Facing();
  const auto rests = Rests(battle);
  const float seen = rests[std::size_t(side)], other = rests[std::size_t(1 - side)];
  return WithBoth({.X = seen + facing * 1.2f, .Zoom = 1.24f, .Tilt = -3 * facing}, seen, other);
}

// Shows the strokes of an attack at their steps, whether they hit or not.
void ArenaView::ShowStrokes(const Battle& battle) {
  for (const int side : {0, 1}) {
    const ::Fighter& now = battle.Fighters[std::size_t(side)];
    if (now.Motion != ::Motion::Attack) continue;
    const AttackData& attack = AttackOf(battle, side, now.Attack);
    if (attack.Type == AttackType::SkillAttack && StagingOf(Look(battle, side).SkillAttackId)) continue;
    for (int& cue = _cues[std::size_t(side)]; cue < now.NextCue; ++cue) {
      if (attack.Cues[std::size_t(cue)].What == MoveCue::Hit) ShowStroke(side, attack);
    }
  }
}

void ArenaView::ShowStroke(int side, const AttackData& attack) {
  const BattleFighter& who = Fighter(side);
  const Point feet = Feet(side), body = feet + Point{0, -170};
  const bool isStrong = IsStrong(attack.Type) || attack.Type == AttackType::StepAttack;
  const int which = isStrong ? 3 : std::clamp(attack.Motion - 1, 0, 2), tool = std::clamp(who.Tool(), 0, 5);
  _effects.PlayStroke(Strokes[tool][which], body, who.Facing(), who.Attribute(),
                      isStrong     ? 1.1f
                      : which == 2 ? 1
                                   : 0.86f);
  if (isStrong || which == 2) who.LeaveGhosts(_effects, feet);
  if (tool != Hammer || which < 2) return;
  const Point ground = feet + Point{who.Facing() * 190, 6};  // a mallet meets the boards
  _effects.PlayRing(ground, Paper, 210, 9);
  _effects.PlayDust(ground, 0, 5);
  _stage.Shock(ground.X / 100, 6);
}

// The side of the event is the struck fighter.
void ArenaView::ShowBlow(const Battle& battle, const Event& event) {
  const int other = 1 - event.Side;
  const std::size_t side = std::size_t(event.Side);
  const ::Fighter& struck = battle.Fighters[side];
  BattleFighter& who = Fighter(event.Side);
  const BattleFighter& by = Fighter(other);
  const int hits = battle.Fighters[std::size_t(other)].Hits + 1;
  const Impact impact = ImpactOf(event.How, hits);
  const DamageType reaction = struck.Damage.Reaction;
  const bool isLow = reaction == DamageType::LowerLight || reaction == DamageType::LowerHeavy;
  const Point at = Chest(event.Side) + Point{who.Facing() * 62, isLow ? 46.0f : 0.0f};
  App::Get<SoundManager>().PlaySe(BattleSeType::HIT, Look(battle, other).Attacks[std::size_t(event.Id)].HitSound);
  const bool breaks = std::exchange(_isBroken, false);
  // The first steps of a skill pass below its band.
  constexpr int BandSteps = 17;
  const bool isSkill = AttackOf(battle, other, event.Id).Type == AttackType::SkillAttack,
             isBelow = isSkill && battle.Step - _began[std::size_t(other)] < BandSteps;
  const float zoom =
      impact.Zoom > 1 ? std::max(impact.Zoom, _camera.Scale()) : std::min(1.3f, _camera.Scale() + impact.Zoom);
  const CameraShot shot =
      isBelow ? CameraShot{.Zoom = std::min(0.88f, _camera.Scale()), .Rise = 62}  // nearer, it would hide both heads
              : WithBoth({.X = at.X / 100 + who.Facing() * 0.3f, .Zoom = zoom, .Tilt = -by.Facing() * impact.Tilt},
                         X(event.Side), X(other));
  who.TakeBlow(reaction, breaks);
  _effects.PlayFlash(at, ToneOf(by.Attribute()).Main, 190 + 150 * impact.Star, 8);
  if (impact.Lines > 0) _effects.PlaySpeedLines(at, by.Attribute(), impact.Lines, Box().W / *shot.Zoom);
  if (impact.Tear > 0) _effects.PlayTear(at - Point{0, 90}, impact.Tear, by.Attribute(), 24);
  _effects.PlayStar(at, impact.Star, by.Attribute());
  _effects.PlayScraps(at, impact.Scraps, by.Attribute(), 0.7f + impact.Star * 0.6f);
  // The number stands above the struck fighter's head, so that two at once can be read. The small numbers of a skill
  // stand behind its back, if there is room up to the edge or button and the attacker is not about to appear there;
  // otherwise at its feet, as do large numbers below the band of a skill.
  const bool isSmall = isSkill && event.How == Weight::Light;
  const float chest = _camera.ToScreen({Box().W, Box().H})(Chest(event.Side)).X, behind = chest - 190 * who.Facing(),
              first = event.Side == 0 ? 240.0f : 460.0f;
  const bool hasRoom = by.Bearing.Alpha > 0 && behind >= first && behind <= Box().W - 250 - 1.4f * impact.Number;
  const bool isBehind = isSmall && hasRoom, isAtFeet = !isBehind && (isSmall || isBelow);
  const float x = isBehind || breaks ? behind : chest;  // a broken guard has its word in the middle
  _numbers.Show(event.Value, breaks ? DamageNumbers::Kind::Broken : DamageNumbers::Kind::Plain, impact.Number,
                event.Side, std::clamp(x, first, Box().W - (isAtFeet ? 480 : 240)),
                isAtFeet   ? 340
                : isBehind ? 230
                           : 0);
  if (impact.Rest > 0) _camera.Punch(shot, impact.Rest);
  _camera.Shake(impact.Shake, impact.ShakeSteps);
  _stage.Shock(at.X / 100, impact.Shake * 0.8f);
  _stage.Cheer(std::min(1.0f, 0.08f * float(hits) + impact.Star * 0.5f));
}

void ArenaView::ShowGuard(const Event& event) {
  BattleFighter& who = Fighter(event.Side);
  const bool breaks = event.What == Event::GuardBroken;
  const Point at = Chest(event.Side) + Point{who.Facing() * 96, 10};
  App::Get<SoundManager>().PlaySe(BattleSeType::GUARD);
  _effects.PlayGuard(at, who.Facing(), who.Attribute(), breaks);
  _isBroken = breaks;  // the blow itself is told next
  if (breaks) return;
  const Point head = _camera.ToScreen({Box().W, Box().H})(at);
  _numbers.Show(event.Value, DamageNumbers::Kind::Guarded, 54, event.Side, std::clamp(head.X, 430.0f, Box().W - 240));
  _effects.PlayFlash(at, ToneOf(who.Attribute()).Main, 200, 8);
  _effects.PlayStar(at, 0.36f, Fighter(1 - event.Side).Attribute());
  _effects.PlayDust(Feet(event.Side), -who.Facing(), 3);
  _camera.Punch({.Zoom = std::min(1.3f, _camera.Scale() + 0.04f), .Tilt = 2 * who.Facing()}, 2);
  _camera.Shake(5, 4);
}

void ArenaView::ShowDown(const Event& event) {
  if (_standing[std::size_t(event.Side)]) return;  // it is shown elsewhere
  App::Get<SoundManager>().PlaySe(BattleSeType::DOWN);
  const Point feet = Feet(event.Side);
  _effects.PlayDust(feet, 0, 8);
  _effects.PlayRing(feet, Paper, 200, 9);
  _camera.Shake(9, 6);
  _stage.Shock(feet.X / 100, 12);
}

void ArenaView::ShowRound(int round) {
  const std::size_t at = std::size_t(round);
  if (at < _looks.Music.size() && !_looks.Music[at].empty()) App::Get<SoundManager>().PlayBgm(_looks.Music[at]);
  if (at < _looks.Backgrounds.size()) _background = _looks.Backgrounds[at];
}
