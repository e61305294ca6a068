// A fighter on the stage. It plays the motions of the battle. A scene can pose it, too, with `Play("limp")` and
// `Bearing`.
#pragma once
#include <optional>

#include "game/battle/build/battle_builder.h"
#include "game/battle/show/paper_fire.h"
#include "game/gui/fighter_view.h"

class EffectPlayer;

class BattleFighter : public FighterView {
 public:
  void Enter(const FighterLook& look);
  void Start(::Motion motion, bool isWeak);  // weak: little is left of its HP
  void Start(const FighterLook::Attack& attack, AttackType type);
  void TakeBlow(DamageType reaction,
                bool breaksGuard);  // white for an instant; its next motion is that of a struck one
  void Calm() { _flash = 0; }
  void Fade(float seconds);          // what goes on while the body stands in a hit stop
  void Pose(std::string_view move);  // until LetGo, whatever its motion in the battle
  void LetGo();
  void Lie(std::string_view pose);  // until it gets up
  void SetBoost(bool on) { _isBoosted = on; }
  void PutOut() { _isBoosted = false, _fire.PutOut(); }  // its fire, at once

  // Begins anew each frame, as the battle has it.
  struct Bearing {
    float Lift = 0;  // stage units above the ground
    float Turn = 0;  // degrees, backwards, about its hip
    Point Stretch{1, 1};
    Color Tint = {};                // of its pieces
    std::optional<Color> Rim = {};  // of its margin
    float Alpha = 1;
    float Tremble = 0;  // stage units
  } Bearing;

  bool IsBoosted() const { return _isBoosted; }
  int Attribute() const { return _attribute; }
  int Appearance() const { return _appearance; }
  int Tool() const { return Body().Tool(); }
  float Facing() const { return Mirrored ? -1 : 1; }
  // Three outlines behind it, as it stands at the end of its stroke.
  void LeaveGhosts(EffectPlayer& effects, Point feet) const;
  void PrepareGhosts(EffectPlayer& effects) const;

 protected:
  void Draw(Painter& painter) override;

 private:
  void Follow(std::string_view move);
  int _attribute = 10, _appearance = 0;
  float _flash = 0, _clock = 0;
  std::string _asked;  // what the battle wants it to play
  bool _isBoosted = false, _isPosed = false;
  std::string_view _struck = "hurt";  // how the last blow bends it
  PaperFire _fire;
};
