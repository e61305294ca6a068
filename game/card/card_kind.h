// What the tables tell of all cards with the same id.
#pragma once
#include <vector>

#include "game/card/card_values.h"
#include "game/master/card_rows.h"
#include "game/master/skill_rows.h"

struct CardKind {
  const CharacterCardModel* Card = &BlankRow<CharacterCardModel>();
  const CharacterSeriesAppearanceModel* Appearance = &BlankRow<CharacterSeriesAppearanceModel>();
  const CharacterSeriesModel* Series = &BlankRow<CharacterSeriesModel>();
  const CharacterModel* Character = &BlankRow<CharacterModel>();
  std::vector<const TagModel*> Tags;
  struct SkillBonus {
    int OpenLevel;  // the sum of skill levels from which it counts
    CardStats Added;
  };
  std::vector<SkillBonus> SkillBonuses;
  const AttackModel *SpecialAttack = nullptr, *OverdriveAttack = nullptr;  // their first motions; null: it has none
};

// Blank for the id 0, and until there are tables.
const CardKind& KindOf(int characterCardId);
