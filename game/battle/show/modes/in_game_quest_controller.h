// A quest: the waves of an episode against the player's cards, one after another, between two scenes of the story. On
// the challenge road each card meets one opponent, and the first loss is the last.
#pragma once
#include "game/battle/data/battle_manager.h"
#include "game/battle/fight/ai.h"
#include "game/battle/show/battle_mode.h"
#include "game/battle/show/modes/guard_lesson.h"

class InGameQuestController : public BattleMode {
 public:
  Task<> Initialize() override;

 protected:
  void FirstShown() override;

 private:
  Task<BattleManager::Started> StartFirstEpisode();
  Task<> Play();
  Task<bool> Fight();  // true when it was won, perhaps after a continue
  Task<bool> OfferContinue();
  Task<> Menu();
  Task<> ShowLamps();
  Task<> HideBehindStory();
  // Asks the server while the fight's end is shown.
  template <class T>
  Task<T> Meanwhile(Task<T> call) {
    TaskSlot lamps;
    lamps = ShowLamps();
    co_return co_await call;
  }
  void SetAuto(bool isAuto);
  bool IsChallenge() const;

  AIController _enemy{1, 1}, _self{0, 2};
  BattleManager::Started _quest;
  GuardLesson _guardLesson;
  Order _order = Order::None;
  bool _isAuto = false, _hasBattle = false, _hasRetired = false;
  bool _isTutorialOver = false;  // before, the player cannot lose
};
