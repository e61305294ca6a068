// The stage with both fighters. It reads the battle, listens to its events, and decides nothing.
#pragma once
#include "engine/scene/parts.h"
#include "game/battle/show/battle_camera.h"
#include "game/battle/show/battle_fighter.h"
#include "game/battle/show/effect_player.h"

class ArenaView : public Node {
  PARTS(BattleFighter, left, right)

 public:
  void Load(BattleLooks looks);
  void Take(const Battle& battle);  // after every step
  // Each frame: draws between the last two steps, of which `part` is over.
  void Place(const std::array<Fighter, 2>& before, const Battle& battle, float part);
  const FighterLook& Look(const Battle& battle, int side) const;

 protected:
  void Frame(float seconds) override;
  void Draw(Painter& painter) override;
  void DrawOver(Painter& painter) override;

 private:
  struct Backdrop {
    PicturePtr Sky, Stage, Lanterns;
    std::array<PicturePtr, 5> Layers;
  };
  void Play(const Battle& battle, const Event& event);
  void PlayBlow(const Battle& battle, const Event& event);
  void PlayMotion(const Battle& battle, const Event& event);
  void ShowRound(int round);
  void LoadBackdrop(const std::string& name);
  void DrawBackdrop(Painter& painter);
  void DrawShots(Painter& painter);
  BattleFighter& View(int side) { return side == 0 ? left : right; }
  Point Chest(int side) const { return {_places[std::size_t(side)] * 100, -190}; }

  BattleLooks _looks;
  std::vector<DollPictures> _dolls;  // of all who will fight, so that nobody comes in piece by piece
  BattleCamera _camera;
  EffectPlayer _effects;
  std::array<float, 2> _places{-3, 3};
  bool _follows = true, _isOverdrive = false;
  std::vector<Shot> _shots;
  std::string _background;
  std::optional<Backdrop> _backdrop;
  Point _backdropRoom;
  float _flash = 0, _dark = 0;
  float _spotlight = 0;  // everything but the fighters is dark during an overdrive
};
