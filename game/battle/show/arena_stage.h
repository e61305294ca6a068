// The stage of a fight: a landscape, lamps on a string, spectators and boards. They react to the fight.
#pragma once
#include <array>
#include <string>

#include "engine/draw/steady_picture.h"
#include "game/art/scene.h"
#include "game/battle/show/battle_camera.h"
#include "game/battle/show/effect_player.h"

class ArenaStage {
 public:
  void Load(const std::string& background, Point room);
  void Advance(float seconds);
  // Effects of the backdrop lie between the landscape and the lamps.
  void Draw(Painter& painter, const BattleCamera& camera, Point room, const EffectPlayer& effects);

  void Shock(float x, float degrees);  // something heavy lands at this place (world units): lamps swing
  void Still() { _cheer = 0; }         // the spectators
  void HasCrowd(bool on) { _hasCrowd = on; }
  void Cheer(float share);  // from 0 to 1; it dies away
  // Each frame. Lamps, sky and boards burn in an attribute's colour; 0: as ever.
  void Burn(int attribute);
  void PutOut() { _burn = 0; }              // at once
  void Dim(float share) { _dims = share; }  // the house lights go down to this, from 0 to 1
  void Light(bool on) { _isLit = on; }      // the lamps, and those of the spectators
  void Ink(bool on) { _isInk = on; }        // black on paper, for a last blow

 private:
  struct Lamp {
    float Angle = 0, Speed = 0;
  };
  void LoadLandscape(bool atNight);
  void DrawLandscape(Painter& painter, const BattleCamera& camera, Point room, Color light);
  void DrawLamps(Painter& painter, Color light) const;
  void DrawCrowd(Painter& painter, Color light) const;
  void DrawFire(Painter& painter) const;
  Point LampAt(std::size_t lamp) const;

  static constexpr std::size_t LampCount = 20, CrowdPieces = 4;
  std::string _background;
  Point _room;
  float _width = 0, _depth = 0;  // of the boards: they reach beyond any window
  SceneLook _look;
  std::array<SteadyPicture, 2> _far, _near;  // as ever, and at night: only once it burned
  SteadyPicture _floor, _ink;
  PicturePtr _rope;
  std::array<PicturePtr, 4> _lamps;
  std::array<PicturePtr, CrowdPieces * 4> _crowd;  // two rows, at rest and cheering
  std::array<Lamp, LampCount> _swings;
  int _burns = 0;
  PicturePtr _burningLamp;
  std::array<PicturePtr, 4> _fire;
  float _burn = 0, _dim = 0, _dims = 0, _cheer = 0, _clock = 0;
  bool _isBurning = false, _isInk = false, _hasCrowd = true, _isLit = true;
};
