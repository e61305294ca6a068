// The result of a training: the experience, levels and power that the card has gained. A tap skips to the next part.
#pragma once
#include "engine/ui/gauge.h"
#include "game/icons/character_card.h"

class CharacterTrainingResultView : public Node {
  PARTS(CharacterCard, card)
  PARTS(Text, addExp, nextExp, nextLevel)
  PARTS(Gauge, gauge)
  PARTS(Node, levelUp)
  PARTS(Text, beforeLevel, beforePower, beforeHp, beforeAtk, beforeDef)
  PARTS(Text, afterLevel, afterPower, afterHp, afterAtk, afterDef)

 public:
  // Ends with the player's last tap.
  Task<> StartResult(UserCharacterModel before, UserCharacterPtr after);

 protected:
  void Created() override;
  bool TakesTouch() const override { return true; }
  void Released(const Touch& touch, bool tapped) override;

 private:
  void ShowExp(const UserCharacterModel& now, int gained);
  Task<> CountUp(UserCharacterModel from, int gain);
  Task<> TapOr(float seconds);
  bool _isTapped = false;
};
