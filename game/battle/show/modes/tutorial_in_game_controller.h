// A new player's first fight, which cannot be lost. It teaches one move after another, and the opponent strikes only
// when Strike is called.
#pragma once
#include "game/battle/fight/battle.h"
#include "game/battle/show/battle_mode.h"
#include "game/tutorial/show/tutorial_view.h"

class TutorialInGameController : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override { Run(Play()); }

 private:
  using Gesture = TutorialView::Gesture;
  std::optional<Input> Next(const Battle& battle);
  Task<> Play();
  // Shows a text and waits until the player has made this move, and no other.
  Task<> Teach(int text, CmdType move, Node* at, Gesture gesture);
  void Strike();  // the opponent comes near and hits
  Task<> End();

  CmdType _taught = CmdType::None, _enemy = CmdType::None, _goesOn = CmdType::None;
  int _enemySteps = 0, _goesOnSteps = 0;
  Order _order = Order::None;
  bool _stands = false;
};
