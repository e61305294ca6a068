// What a card has gained when it comes home: experience, levels, power. A tap goes on to the next part.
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
  // Goes on when the player has seen it all.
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
