// Turns cards, enemies and master data into what a battle runs on, and what it looks and sounds like.
#pragma once
#include <memory>
#include <vector>

#include "game/battle/build/character_parameters.h"
#include "game/battle/fight/battle.h"
#include "game/character/passive_effects.h"
#include "game/deck/lineup.h"
#include "game/master/skill_rows.h"

// The battle itself never sees these. Lists follow those of the BattleStart.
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

// The waves of an episode against these cards, with all that strengthens them: the cards linked to them in their team,
// their skills, the items taken along, and the quest. Empty teams when the episode has no fight.
BuiltBattle BuildQuestBattle(int episodeId, const std::vector<std::shared_ptr<UserCharacterModel>>& cards,
                             const std::vector<const UserItemModel*>& items = {}, const Lineup& team = {});

// Adds a fighter to a side. Once both teams are complete, AimAbilities tells whom their abilities reach.
void AddFighter(BuiltBattle& battle, int side, const CharacterParameters& who);
void AimAbilities(BuiltBattle& battle);
void SetGuts(BattleStart& start);  // who has little left is hurt less
