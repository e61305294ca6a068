// Whether the fight stands still for its player. Also asks before the window closes, since that loses the fight.
#pragma once
#include "engine/base/signal.h"
#include "engine/scene/node.h"

class InGameScene;

class FightPause : public Node {
 public:
  // Call it while the fight is loaded. It then also pauses when the window goes to the background.
  void Allow() { _pause = Pause::Off; }
  void Set(bool on);  // without Allow nothing happens: a league match goes on
  void Stop();        // for good: the opponent of an online match is lost
  void AskForMenu();
  // Asks while the fight stands still. A match goes on in sight.
  Task<bool> Ask(std::string question, std::string ok, std::string cancel);
  bool IsOn() const { return _pause == Pause::On || _pause == Pause::Stopped; }

  Signal<> MenuAsked;  // during a round, as the fight can be paused only then
  Signal<> Began;

 protected:
  void Created() override;

 private:
  enum class Pause {
    NotAllowed,
    Off,
    Wanted,  // as soon as the next round begins, unless the player touches the fight before
    On,
    Stopped
  };
  InGameScene& Scene() const;
  bool CanBeLost() const;  // by closing the window
  Task<> Close();
  void EndQuestion();
  Pause _pause = Pause::NotAllowed;
  TaskSlot _closing;
};
