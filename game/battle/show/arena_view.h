// Draws the stage with both fighters, from the battle and its events.
//
// An opening, a last blow or an overdrive takes over the camera and the fighters, and gives them back afterwards:
//   arena.Camera().Hold({.X = 2, .Zoom = 1.2f}, 6);   arena.Fighter(0).Play("hero");
//   arena.Effects().PlayTear(arena.Chest(1), 900, attribute, 20);   arena.Stand(1, Footing{.At = {300, -40}});
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/arena_stage.h"
#include "game/battle/show/battle_fighter.h"
#include "game/battle/show/damage_numbers.h"

// Where a fighter is shown in place of where it stands: its feet in stage units.
struct Footing {
  Point At;
  float Size = 1;
};

class ArenaView : public Node {
  PARTS(BattleFighter, left, right)

 public:
  static constexpr float FigureSize = 1.2f;  // of a doll on the stage
  void Load(BattleLooks looks);
  void AfterStep(const Battle& battle);
  // Each frame: draws between the last two steps, of which `part` is over.
  void Place(const std::array<Fighter, 2>& before, const Battle& battle, float part);
  const FighterLook& Look(const Battle& battle, int side) const;

  BattleCamera& Camera() { return _camera; }
  EffectPlayer& Effects() { return _effects; }
  ArenaStage& Stage() { return _stage; }
  DamageNumbers& Numbers() { return _numbers; }
  BattleFighter& Fighter(int side) { return side == 0 ? left : right; }
  const std::string& Background() const { return _background; }   // of this round
  float X(int side) const { return _places[std::size_t(side)]; }  // world units
  Point Feet(int side) const { return {X(side) * 100, 0}; }
  Point Chest(int side) const { return {X(side) * 100, -190}; }
  void Stand(int side, std::optional<Footing> where) { _standing[std::size_t(side)] = where; }
  void Clear();                                      // removes all effects
  std::array<float, 2> Rests(const Battle& battle);  // where both will stand once nothing pushes them, in world units
  // Let such a scene draw on the stage, too: behind and in front of the fighters.
  Signal<Painter*, EffectPlace> Drawn;
  void Flash(float share);  // the whole picture is white for an instant

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;

 private:
  void Hear(const Battle& battle, const Event& event);
  void ShowStrokes(const Battle& battle);
  void ShowStroke(int side, const AttackData& attack);
  void ShowMotion(const Battle& battle, const Event& event);
  void ShowBlow(const Battle& battle, const Event& event);
  void ShowGuard(const Event& event);
  void ShowDown(const Event& event);
  void ShowRound(int round);
  CameraShot CloseUp(const Battle& battle, int side);
  void Hold(const Battle& battle, int side, float part);
  static void Part(std::array<float, 2>& places);
  void DrawShots(Painter& painter);
  int BurningAttribute(const Battle& battle);

  BattleLooks _looks;
  std::vector<DollPictures> _dolls;  // of all fighters, loaded before the fight
  BattleCamera _camera;
  EffectPlayer _effects;
  ArenaStage _stage;
  DamageNumbers _numbers;
  std::array<float, 2> _places{-3, 3};
  std::array<float, 2> _lifts{}, _liftsBefore{};  // of fighters that fly
  std::array<int, 2> _cues{};                     // of the attack that plays: those whose strokes have been shown
  std::array<int, 2> _began{};                    // the steps in which they struck out last
  std::array<std::optional<Footing>, 2> _standing;
  int _burner = 0;  // the side that came into burst mode last
  bool _follows = true, _isBroken = false;
  std::vector<Shot> _shots;
  std::string _background;
  float _flash = 0, _dark = 0, _drift = 0;
};
