// A fighter on the stage. It plays what the battle says its body does.
#pragma once
#include "game/battle/build/battle_builder.h"
#include "game/gui/fighter_view.h"

class BattleFighter : public FighterView {
 public:
  void Enter(const FighterLook& look);
  void Start(::Motion motion);
  void Start(const FighterLook::Attack& attack, bool strong);
  void Blink();                             // struck
  void Fade(float seconds);                 // what goes on while the body stands in a hit stop
  void Celebrate();                         // instead of resting
  void ToBlack(bool on) { _isBlack = on; }  // a shadow during the finishing blow
  void SetBoost(bool on) { _isBoosted = on; }
  int Attribute() const { return _attribute; }

 protected:
  void Draw(Painter& painter) override;

 private:
  int _attribute = 10;
  float _blink = 0, _trail = 0, _clock = 0;
  bool _isBlack = false, _isBoosted = false, _hasWon = false;
  PicturePtr _aura;
};
