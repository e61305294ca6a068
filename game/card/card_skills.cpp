#include <algorithm>
#include <charconv>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/card/user_character_model.h"
#include "game/core/parameter_utils.h"
#include "game/master/group_rows.h"

namespace {

constexpr const char* NoSpecialAttack = "特別攻撃なし";

std::string WithValue(const std::string& text, int thousandths) {
  return Replace(text, "{value}", Format("{0:F2}", PerThousandToPercentage(thousandths)));
}

std::optional<UserAttackModel> AttackFrom(std::int64_t id, int level, int grow) {
  if (id < 1) return std::nullopt;
  const auto motions = AttackMap.Find(id);
  if (motions.empty()) {
    if (!AttackMap.empty()) Log::Error("m_attack has no attack {0}", id);
    return std::nullopt;
  }
  const AttackModel& first = motions[0];
  return UserAttackModel{.AttackId = id,
                         .Level = level,
                         .GrowFactor = grow,
                         .AttackMaster = &first,
                         .AddSkillMaster = first.AddSkillId > 0 ? &AddSkillMap.OrFirst(first.AddSkillId) : nullptr};
}

}  // namespace

int UserAbilityModel::GetValue() const {
  return AbilityMaster ? GetLevelValue(Level, MaxSkillLevel, AbilityMaster->MinValueScaleFactor,
                                       AbilityMaster->MaxValueScaleFactor, float(GrowFactor))
                       : 0;
}
std::string UserAbilityModel::Description() const {
  return AbilityMaster ? WithValue(AbilityMaster->AbilityDescription, GetValue()) : "";
}

int UserAttackModel::GetDamage() const {
  return AttackMaster
             ? GetLevelValue(Level, MaxSkillLevel, AttackMaster->MinDamage, AttackMaster->MaxDamage, float(GrowFactor))
             : 0;
}
int UserAttackModel::GetAddSkillValue() const {
  return AddSkillMaster ? GetLevelValue(Level, MaxSkillLevel, AddSkillMaster->MinValueScaleFactor,
                                        AddSkillMaster->MaxValueScaleFactor, float(GrowFactor))
                        : 0;
}
std::string UserAttackModel::Description() const {
  return AddSkillMaster ? WithValue(AddSkillMaster->AddSkillDescription, GetAddSkillValue()) : "特殊効果なし";
}

void UserCharacterModel::SetMasterData(const SecretBonus* secretCards) {
  SecretCards = secretCards;
  CharacterCardMaster = &CharacterCardMap.OrFirst(CharacterCardId);
  CharacterSeriesAppearanceMaster = &CharacterSeriesAppearanceMap.OrFirst(CharacterCardMaster->CharacterAppearanceId);
  CharacterSeriesMaster = &CharacterSeriesMap.OrFirst(CharacterSeriesAppearanceMaster->CharacterSeriesId);
  CharacterMaster = &CharacterMap.OrFirst(CharacterSeriesMaster->CharacterId);
  TagModels.clear();
  for (const TagGroupModel& row : TagGroupMap.OrFirst(CharacterSeriesAppearanceMaster->TagGroupId)) {
    if (const TagModel* tag = TagMap.Find(row.TagId)) TagModels.push_back(tag);
  }
  const CharacterCardModel& card = *CharacterCardMaster;
  const int grow = CharacterSeriesAppearanceMaster->ExpGrowFacter;
  const auto ability = [&](int id, int level) {
    return UserAbilityModel{
        .AbilityId = id, .Level = level, .GrowFactor = grow, .AbilityMaster = &AbilityMap.OrFirst(id)};
  };
  Ability1 = ability(card.AbilityId1, AbilityLevel1);
  Ability2 = ability(card.AbilityId2, AbilityLevel2);
  Ability3 = AbilityLevel3 >= 1 ? std::optional(ability(card.AbilityId3, AbilityLevel3)) : std::nullopt;
  SpecialAttack = AttackFrom(card.SpecialAttackId, SpecialAttackLevel, grow);
  OverdriveAttack = AttackFrom(card.OverdriveAttackId, OverdriveAttackLevel(), grow);
}

int UserCharacterModel::OverdriveAttackLevel() const {
  return CharacterCardMaster->OverdriveAttackId < 1 ? 0 : overdriveAttackLevel;
}

int UserCharacterModel::TotalSkillLevel() const {
  return AbilityLevel1 + AbilityLevel2 + std::max(AbilityLevel3, 0) + std::max(SpecialAttackLevel, 0);
}
int UserCharacterModel::TotalSkillMaxLevel() const {
  const int levels[] = {AbilityLevel1, AbilityLevel2, AbilityLevel3, SpecialAttackLevel};
  return MaxSkillLevel * int(std::ranges::count_if(levels, [](int level) { return level >= 1; }));
}

std::vector<const UserAbilityModel*> UserCharacterModel::ActiveAbilities() const {
  std::vector<const UserAbilityModel*> active = {&Ability1, &Ability2};
  if (Ability3 && Style() == CharacterEnums::Style::Support) active.push_back(&*Ability3);
  return active;
}

const AbilityModel& UserCharacterModel::FindYourAbilityMasterFrom(int abilityId) const {
  for (const UserAbilityModel* ability : {&Ability1, &Ability2, Ability3 ? &*Ability3 : &Ability2}) {
    if (ability->AbilityId == abilityId && ability->AbilityMaster) return *ability->AbilityMaster;
  }
  return BlankRow<AbilityModel>();
}

// A text may name a motion in braces, "{motion3}", and then shows what it deals in a fight at the attack's level.
static std::string DamageText(const UserCharacterModel& card, const std::string& text, std::int64_t attackId,
                              int level) {
  const std::size_t open = text.find('{'), close = text.find('}', std::min(open, text.size()));
  if (text.find("motion") == text.npos || open == text.npos || close == text.npos) return text;
  std::string name = text.substr(open + 1, close - open - 1);
  const std::size_t word = name.find("motion");
  if (word != name.npos) name.erase(word, 6);
  int wanted = 0;
  std::from_chars(name.data(), name.data() + name.size(), wanted);
  for (const AttackModel& motion : AttackMap.Find(attackId)) {
    if (motion.MotionCount != wanted) continue;
    const std::size_t end = text.find_first_of("{}", close + 1);
    const int damage = GetLevelValue(std::max(1, level), MaxSkillLevel, motion.MinDamage, motion.MaxDamage,
                                     float(card.CharacterSeriesAppearanceMaster->ExpGrowFacter));
    return text.substr(0, open) + Format("{0}", double(damage) / 10) +
           text.substr(close + 1, std::min(end, text.size()) - close - 1);
  }
  Log::Error("Attack {0} has no motion {1}", attackId, wanted);
  return text;
}

std::string UserCharacterModel::TransformSpecialAttackDescription() const {
  if (!SpecialAttack || SpecialAttackLevel < 1) return NoSpecialAttack;
  const std::string& text = SpecialAttack->AttackMaster->AttackDescription;
  return text.empty() ? NoSpecialAttack : DamageText(*this, text, SpecialAttack->AttackId, SpecialAttackLevel);
}

std::string UserCharacterModel::OverdriveDescription() const {
  if (!OverdriveAttack || !OverdriveAttack->AttackMaster) return "";
  return DamageText(*this, OverdriveAttack->AttackMaster->AttackDescription, OverdriveAttack->AttackId,
                    OverdriveAttackLevel());
}
