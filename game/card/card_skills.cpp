#include <algorithm>
#include <charconv>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/card/card_kind.h"
#include "game/card/user_character_model.h"
#include "game/core/parameter_utils.h"

namespace {

constexpr const char* NoSpecialAttack = "特別攻撃なし";

std::string WithValue(const std::string& text, int thousandths) {
  return Replace(text, "{value}", Format("{0:F2}", PerThousandToPercentage(thousandths)));
}

UserAbilityModel AbilityFrom(const UserCharacterModel& card, int id, int level) {
  return {.AbilityId = id,
          .Level = level,
          .GrowFactor = card.CharacterSeriesAppearanceMaster().ExpGrowFacter,
          .AbilityMaster = id < 1 ? nullptr : &AbilityMap.OrFirst(id)};
}

std::optional<UserAttackModel> AttackFrom(const UserCharacterModel& card, const AttackModel* first, int level) {
  if (!first) return std::nullopt;
  return UserAttackModel{.AttackId = first->AttackId,
                         .Level = level,
                         .GrowFactor = card.CharacterSeriesAppearanceMaster().ExpGrowFacter,
                         .AttackMaster = first,
                         .AddSkillMaster = first->AddSkillId > 0 ? &AddSkillMap.OrFirst(first->AddSkillId) : nullptr};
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

const CharacterCardModel& UserCharacterModel::CharacterCardMaster() const { return *KindOf(CharacterCardId).Card; }
const CharacterSeriesAppearanceModel& UserCharacterModel::CharacterSeriesAppearanceMaster() const {
  return *KindOf(CharacterCardId).Appearance;
}
const CharacterSeriesModel& UserCharacterModel::CharacterSeriesMaster() const {
  return *KindOf(CharacterCardId).Series;
}
const CharacterModel& UserCharacterModel::CharacterMaster() const { return *KindOf(CharacterCardId).Character; }
const std::vector<const TagModel*>& UserCharacterModel::TagModels() const { return KindOf(CharacterCardId).Tags; }

UserAbilityModel UserCharacterModel::Ability1() const {
  return AbilityFrom(*this, CharacterCardMaster().AbilityId1, AbilityLevel1);
}
UserAbilityModel UserCharacterModel::Ability2() const {
  return AbilityFrom(*this, CharacterCardMaster().AbilityId2, AbilityLevel2);
}
std::optional<UserAbilityModel> UserCharacterModel::Ability3() const {
  if (AbilityLevel3 < 1) return std::nullopt;
  return AbilityFrom(*this, CharacterCardMaster().AbilityId3, AbilityLevel3);
}
std::optional<UserAttackModel> UserCharacterModel::SpecialAttack() const {
  return AttackFrom(*this, KindOf(CharacterCardId).SpecialAttack, SpecialAttackLevel);
}
std::optional<UserAttackModel> UserCharacterModel::OverdriveAttack() const {
  return AttackFrom(*this, KindOf(CharacterCardId).OverdriveAttack, OverdriveAttackLevel());
}

int UserCharacterModel::OverdriveAttackLevel() const {
  return CharacterCardMaster().OverdriveAttackId < 1 ? 0 : overdriveAttackLevel;
}

int UserCharacterModel::TotalSkillLevel() const {
  return AbilityLevel1 + AbilityLevel2 + std::max(AbilityLevel3, 0) + std::max(SpecialAttackLevel, 0);
}
int UserCharacterModel::TotalSkillMaxLevel() const {
  const int levels[] = {AbilityLevel1, AbilityLevel2, AbilityLevel3, SpecialAttackLevel};
  return MaxSkillLevel * int(std::ranges::count_if(levels, [](int level) { return level >= 1; }));
}

std::vector<UserAbilityModel> UserCharacterModel::ActiveAbilities() const {
  std::vector<UserAbilityModel> active = {Ability1(), Ability2()};
  const auto third = Ability3();
  if (third && Style() == CharacterEnums::Style::Support) active.push_back(*third);
  return active;
}

// A text may name a motion in braces, "{motion3}", and then shows what it deals in a fight at the attack's level.
static std::string DamageText(const UserCharacterModel& card, const AttackModel& attack, int level) {
  const std::string& text = attack.AttackDescription;
  const std::size_t open = text.find('{'), close = text.find('}', std::min(open, text.size()));
  if (text.find("motion") == text.npos || open == text.npos || close == text.npos) return text;
  std::string name = text.substr(open + 1, close - open - 1);
  const std::size_t word = name.find("motion");
  if (word != name.npos) name.erase(word, 6);
  int wanted = 0;
  std::from_chars(name.data(), name.data() + name.size(), wanted);
  for (const AttackModel& motion : AttackMap.Find(attack.AttackId)) {
    if (motion.MotionCount != wanted) continue;
    const std::size_t end = text.find_first_of("{}", close + 1);
    const int damage = GetLevelValue(std::max(1, level), MaxSkillLevel, motion.MinDamage, motion.MaxDamage,
                                     float(card.CharacterSeriesAppearanceMaster().ExpGrowFacter));
    return text.substr(0, open) + Format("{0}", double(damage) / 10) +
           text.substr(close + 1, std::min(end, text.size()) - close - 1);
  }
  Log::Error("Attack {0} has no motion {1}", attack.AttackId, wanted);
  return text;
}

std::string UserCharacterModel::TransformSpecialAttackDescription() const {
  const AttackModel* attack = KindOf(CharacterCardId).SpecialAttack;
  if (!attack || SpecialAttackLevel < 1 || attack->AttackDescription.empty()) return NoSpecialAttack;
  return DamageText(*this, *attack, SpecialAttackLevel);
}

std::string UserCharacterModel::OverdriveDescription() const {
  const AttackModel* attack = KindOf(CharacterCardId).OverdriveAttack;
  return attack ? DamageText(*this, *attack, OverdriveAttackLevel()) : "";
}
