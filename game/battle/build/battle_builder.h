// Builds a battle, and how it looks and sounds, from cards, enemies and master data.
#pragma once
#include <memory>
#include <vector>

#include "game/battle/build/character_parameters.h"
#include "game/battle/fight/battle.h"
#include "game/character/passive_effects.h"
#include "game/master/skill_rows.h"

// How a fighter looks and sounds. Lists have the order of those in BattleStart.
struct FighterLook {
  CharacterParameters Who;
  std::string Tool;  // sword staff fan hammer sickle fist
  struct Attack {
    std::string Name, Move, AttackSound, HitSound;  // Move: of the doll; empty for guard and back step
    int Voice = 0;                                  // which of its three kinds of shouts goes with it
  };
  std::vector<Attack> Attacks;
  struct Ability {
    const AbilityModel* Row;
    std::string Text;
  };
  std::vector<Ability> Abilities;
  int SkillAttackId = 0, BurstAttackId = 0;  // 0: it has none
};
struct BattleLooks {
  std::array<std::vector<FighterLook>, 2> Teams;
  std::vector<std::string> Backgrounds, Music;  // by round

  // The one that a side has on the stage.
  const FighterLook& Of(const Battle& battle, int side) const {
    return Teams[std::size_t(side)][std::size_t(battle.Fighters[std::size_t(side)].Member)];
  }
};
struct BuiltBattle {
  std::shared_ptr<BattleStart> Start = std::make_shared<BattleStart>();
  BattleLooks Looks;
};

// The formation against the waves of its episode, with all that strengthens it: linked cards, skills, items and the
// quest's own effects. Empty teams when the episode has no fight.
BuiltBattle BuildQuestBattle(const Formation& formation);

// Adds a fighter to a side. Once both teams are complete, call AimAbilities, which sets the targets of their abilities.
void AddFighter(BuiltBattle& battle, int side, const CharacterParameters& who);
void AimAbilities(BuiltBattle& battle);
void SetGuts(BattleStart& start);  // fighters with few HP take less damage
