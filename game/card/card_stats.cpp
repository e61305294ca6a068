#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/card/card_kind.h"
#include "game/card/limit_break_rules.h"
#include "game/core/parameter_utils.h"
#include "game/master/consts.h"
#include "game/master/derived.h"
#include "game/master/rarity.h"

namespace {

// The constants of the rules. They are kept, since lists of thousands of cards ask for them.
struct CardConstants {
  int MaxLevels[std::size(Rarities)] = {};
  float Hp = 1, Atk = 1, Def = 1, Ability = 0, SpecialAtk = 0;

  CardConstants() {
    for (std::size_t i = 0; i < std::size(Rarities); ++i) MaxLevels[i] = ConstOr(Rarities[i].MaxLevelKey, 1);
    const auto divisor = [](const char* key) { return float(std::max(ConstOr(key, 1), 1)); };
    Hp = divisor("card_spirit_calc_coefficient_hp");
    Atk = divisor("card_spirit_calc_coefficient_atk");
    Def = divisor("card_spirit_calc_coefficient_def");
    Ability = PerThousandToRate(ConstOr("card_spirit_calc_coefficient_ability", 0));
    SpecialAtk = float(ConstOr("card_spirit_calc_coefficient_special_atk", 0));
  }
};

int Floor(float value) { return ToInt(std::floor(value)); }

}  // namespace

int GetTotalPower(const CardStats& stats, const SkillLevels& skills, bool isAttacker) {
  const CardConstants& constants = FromTables<CardConstants>();
  const float sum =
      float(stats.Hp) / constants.Hp + float(stats.Atk) / constants.Atk + float(stats.Def) / constants.Def;
  const auto level = [](int value) { return value == -1 ? 0 : value; };  // -1: the card lacks the skill
  if (isAttacker) {
    const int base = Floor((sum + float(level(skills.OverdriveAttack)) * constants.SpecialAtk) * 0.25f);
    return base + Floor(float(skills.Ability1 + skills.Ability2) * 0.5f * constants.Ability * float(base));
  }
  const int base = Floor(sum / 3);
  const int levels = skills.Ability1 + skills.Ability2 + level(skills.Ability3);
  return base + Floor(float(levels) / 3 * constants.Ability * float(base));
}

int UserCharacterModel::TotalPowerOf(CardStats stats) const {
  return GetTotalPower(stats, {AbilityLevel1, AbilityLevel2, AbilityLevel3, OverdriveAttackLevel()},
                       Style() == CharacterEnums::Style::Attack);
}

static int MaxLevelOf(CharacterEnums::Rarity rarity) {
  const auto found = std::ranges::find(Rarities, rarity, &RarityFacts::Rarity);
  return FromTables<CardConstants>().MaxLevels[found == std::end(Rarities) ? 0 : found - std::begin(Rarities)];
}

int UserCharacterModel::MaxLevel() const { return MaxLevelOf(Rarity()); }

int UserCharacterModel::UserMaxLevel() const {
  return MaxLevel() - (FactsOf(Rarity()).Sheets - LimitBreak) * LevelsOfSheet;
}

static const CardLevelGroupModel* LevelRow(const UserCharacterModel& card, int level) {
  for (const CardLevelGroupModel& row :
       CardLevelGroupMap.OrFirst(card.CharacterSeriesAppearanceMaster().CardLevelGroupId)) {
    if (row.Level == level) return &row;
  }
  return nullptr;
}

int UserCharacterModel::GetCurrentLevelExp() const {
  const CardLevelGroupModel* row = LevelRow(*this, Level);
  return row ? Exp - row->Exp : -1;
}

// The last level takes as much as the one before it.
int UserCharacterModel::GetNextLevelExp() const {
  const CardLevelGroupModel *current = LevelRow(*this, Level), *next = LevelRow(*this, Level + 1);
  if (!current) return -1;
  if (next) return next->Exp - current->Exp;
  const CardLevelGroupModel* before = LevelRow(*this, Level - 1);
  return before ? current->Exp - before->Exp : -1;
}

int UserCharacterModel::GetTrainingNextLevel(int addExp) const {
  const CardLevelGroupModel* cap = LevelRow(*this, UserMaxLevel());
  const int total = cap ? std::min(Exp + addExp, cap->Exp) : Exp + addExp;
  int level = Level;
  for (const CardLevelGroupModel& row : CardLevelGroupMap.OrFirst(CharacterSeriesAppearanceMaster().CardLevelGroupId)) {
    if (row.Exp <= total) level = std::max(level, row.Level);
  }
  return cap ? std::min(level, cap->Level) : level;
}

CardStats UserCharacterModel::Stats() const {
  const CardKind& kind = KindOf(CharacterCardId);
  const CharacterCardModel& card = *kind.Card;
  const float grow = float(kind.Appearance->ExpGrowFacter);
  const int most = MaxLevelOf(card.Rarity);
  return {GetLevelValue(Level, most, card.MinHp, card.MaxHp, grow),
          GetLevelValue(Level, most, card.MinAtk, card.MaxAtk, grow),
          GetLevelValue(Level, most, card.MinDef, card.MaxDef, grow)};
}

int UserCharacterModel::BoostGaugeDuration() const {
  return GetLevelValue(Level, MaxLevel(), CharacterCardMaster().MinBoostGaugeDuration,
                       CharacterCardMaster().MaxBoostGaugeDuration,
                       float(CharacterSeriesAppearanceMaster().ExpGrowFacter));
}
int UserCharacterModel::BoostGaugeScaleFactor() const {
  return GetLevelValue(Level, MaxLevel(), CharacterCardMaster().MinBoostGaugeScaleFactor,
                       CharacterCardMaster().MaxBoostGaugeScaleFactor,
                       float(CharacterSeriesAppearanceMaster().ExpGrowFacter));
}

CardStats UserCharacterModel::SkillBonusedStats() const {
  CardStats stats = Stats();
  const int skills = TotalSkillLevel();
  for (const CardKind::SkillBonus& bonus : KindOf(CharacterCardId).SkillBonuses) {
    if (bonus.OpenLevel <= skills) stats = stats + bonus.Added;
  }
  return stats;
}

CardStats UserCharacterModel::ViewDeckStats() const {
  return SkillBonusedStats() + (SecretCards ? *SecretCards : CardStats());
}
