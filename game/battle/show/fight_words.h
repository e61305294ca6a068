// The words over a fight, which stand there one at a time: new ones end the old ones, and the band of an ability waits
// until there are no others. An overdrive and the end of the fight have words of their own.
#pragma once
#include "game/battle/show/battle_banner.h"
#include "game/battle/show/in_game_pvp_ui.h"
#include "game/battle/show/skill_cut_in_controller.h"
#include "game/battle/show/staging/skill_view.h"

// The bands of both sides. They lie below the controls of the fight, all other words above them.
class FightBands : public Node {
  PARTS(SkillCutInController, playerSkillCutIn, enemySkillCutIn, playerAbilityCutIn, enemyAbilityCutIn)

 public:
  SkillCutInController& Skill(int side) { return side == 0 ? playerSkillCutIn : enemySkillCutIn; }
  SkillCutInController& Ability(int side) { return side == 0 ? playerAbilityCutIn : enemyAbilityCutIn; }
  bool NamesSkill() const { return playerSkillCutIn.IsPlaying() || enemySkillCutIn.IsPlaying(); }

 protected:
  void Created() override;
};

class FightWords : public Node {
 public:
  PARTS(BattleBanner, banner)
  PARTS(RoundSign, sign)

  void Join(FightBands& bands) { _bands = &bands; }  // call it once
  void Prepare(const BattleLooks& looks);            // loads all pictures
  void AfterStep(const Battle& battle, const BattleLooks& looks);
  // Each frame: shows the band of an ability if nothing else is to be read, and moves aside what the words would cover.
  void MakeRoom(const Battle& battle, const SkillView& skills, DamageNumbers& numbers, InGamePvpUI& hud);

 private:
  void Hear(const Battle& battle, const Event& event, const BattleLooks& looks);
  void End();  // all but the bands of abilities
  FightBands* _bands = nullptr;
};
