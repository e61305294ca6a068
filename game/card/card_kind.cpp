#include "game/card/card_kind.h"

#include <unordered_map>

#include "engine/base/log.h"
#include "game/master/derived.h"
#include "game/master/group_rows.h"

namespace {

struct CardKinds {
  std::unordered_map<int, CardKind> ById;
};

const AttackModel* FirstMotionOf(std::int64_t attackId) {
  if (attackId < 1) return nullptr;
  const auto motions = AttackMap.Find(attackId);
  if (motions.empty() && !AttackMap.empty()) Log::Error("m_attack has no attack {0}", attackId);
  return motions.empty() ? nullptr : &motions[0];
}

CardStats AddedBy(const SkillBonusModel& bonus) {
  CardStats added;
  for (const ParameterGroupModel& row : ParameterGroupMap.Find(bonus.ParameterGroupId)) {
    if (row.Parameter == CharacterEnums::Parameter::Hp) added.Hp = bonus.Value;
    if (row.Parameter == CharacterEnums::Parameter::Atk) added.Atk = bonus.Value;
    if (row.Parameter == CharacterEnums::Parameter::Def) added.Def = bonus.Value;
  }
  return added;
}

CardKind MakeKind(int characterCardId) {
  CardKind kind;
  if (characterCardId == 0) return kind;
  kind.Card = &CharacterCardMap.OrFirst(characterCardId);
  kind.Appearance = &CharacterSeriesAppearanceMap.OrFirst(kind.Card->CharacterAppearanceId);
  kind.Series = &CharacterSeriesMap.OrFirst(kind.Appearance->CharacterSeriesId);
  kind.Character = &CharacterMap.OrFirst(kind.Series->CharacterId);
  for (const TagGroupModel& row : TagGroupMap.OrFirst(kind.Appearance->TagGroupId)) {
    if (const TagModel* tag = TagMap.Find(row.TagId)) kind.Tags.push_back(tag);
  }
  for (const SkillBonusModel& bonus : SkillBonusMap.Find(kind.Card->SkillBonusId)) {
    if (bonus.AbilityType == CharacterEnums::AbilityType::UpAbsolute)
      kind.SkillBonuses.push_back({bonus.OpenLevel, AddedBy(bonus)});
  }
  kind.SpecialAttack = FirstMotionOf(kind.Card->SpecialAttackId);
  kind.OverdriveAttack = FirstMotionOf(kind.Card->OverdriveAttackId);
  return kind;
}

}  // namespace

const CardKind& KindOf(int characterCardId) {
  auto& kinds = FromTables<CardKinds>().ById;
  const auto known = kinds.find(characterCardId);
  return known != kinds.end() ? known->second : kinds.emplace(characterCardId, MakeKind(characterCardId)).first->second;
}
