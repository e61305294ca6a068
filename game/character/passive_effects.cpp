#include "game/character/passive_effects.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/card/target_groups.h"
#include "game/core/enum_texts.h"
#include "game/core/parameter_utils.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"

namespace {

using enum CharacterEnums::Parameter;
using Type = CharacterEnums::AbilityType;
using Source = AffectedPassiveEffect::Source;
using Contexts = std::vector<UpdatedCharacterStatusContext>;
using Cards = std::vector<const UserCharacterModel*>;

int Ceiling(float value) { return ToInt(std::ceil(value)); }

// ---- one effect on one card

void Change(UpdatedCharacterStatusContext& on, const AffectedPassiveEffect& effect) {
  if (effect.AbilityType == Type::Debuff || effect.AbilityType == Type::DownAbsolute) return;
  const float rate = PerThousandToRate(effect.Value);
  const CharacterStatusContext& before = on.Before;
  CharacterStatusContext& after = on.After;
  const auto gain = [&](int value) { return Ceiling(rate * float(value) - float(value)); };
  const auto stat = [&](int& bonus, int CardStats::* member, int own) {
    if (effect.AbilityType == Type::ParameterUp && effect.Base) bonus += gain(effect.Base->Stats().*member);
    if (effect.AbilityType == Type::UpAbsolute) bonus += effect.Value;
    if (effect.AbilityType == Type::Buff) bonus += gain(own);
  };
  const auto attack = [&](AttackBuff& buff) {
    if (effect.AbilityType == Type::Buff) buff.Rate *= rate;
    if (effect.AbilityType == Type::UpAbsolute) buff.Control += effect.Value;
  };
  for (const CharacterEnums::Parameter parameter : effect.Parameters) {
    if (parameter == Hp) stat(after.HpBonus, &CardStats::Hp, before.Hp);
    if (parameter == Atk) stat(after.AtkBonus, &CardStats::Atk, before.Atk);
    if (parameter == Def) stat(after.DefBonus, &CardStats::Def, before.Def);
    if (parameter == BoostScale && effect.AbilityType == Type::Gauge) {
      after.BoostGaugeScaleFactor = Ceiling(rate * float(after.BoostGaugeScaleFactor));
    }
    if (parameter == BoostTime && effect.AbilityType == Type::Recast && rate > 0) {
      after.BoostGaugeDuration = Ceiling(float(after.BoostGaugeDuration) / rate);
    }
    if (parameter == NormalAttackDamage) attack(after.NormalAttack);
    if (parameter == DashAttackDamage) attack(after.DashAttack);
    if (parameter == StronAttackDamage) attack(after.StrongAttack);
    if (parameter == SpecialAttackDamage) attack(after.SpecialAttack);
    if (parameter == OverdriveAttackDamage) attack(after.OverDriveAttack);
  }
  after.Hp = before.Hp + after.HpBonus;
  after.Atk = before.Atk + after.AtkBonus;
  after.Def = before.Def + after.DefBonus;
  after.TotalPower = on.Character->TotalPowerOf({after.Hp, after.Atk, after.Def});
}

UpdatedCharacterStatusContext* ContextOf(Contexts& contexts, const UserCharacterModel* card) {
  const auto found = std::ranges::find_if(
      contexts, [&](const auto& context) { return context.Character->ObjectCd == card->ObjectCd; });
  return found == contexts.end() ? nullptr : &*found;
}

// ---- the cards that get it

Cards Members(const Cards& cards, int targetGroupId) {
  const TargetGroupModel& group = TargetGroupMap.OrFirst(targetGroupId);
  Cards members;
  std::ranges::copy_if(cards, std::back_inserter(members),
                       [&](const UserCharacterModel* card) { return IsCharacterTargetedBy(*card, group); });
  return members;
}

// The effect of a card is recorded with the card that gives it, not with those that get it.
void Give(Contexts& contexts, const Cards& cards, AffectedPassiveEffect effect, int rangeGroupId) {
  const Cards targets = rangeGroupId < 0 ? Cards{effect.Base} : Members(cards, rangeGroupId);
  if (auto* giver = ContextOf(contexts, effect.Base)) giver->AffectedPassiveEffects.push_back(effect);
  for (const UserCharacterModel* target : targets) {
    if (auto* context = ContextOf(contexts, target)) Change(*context, effect);
  }
}

// What no card gives is recorded with each card that gets it.
void Spread(Contexts& contexts, const Cards& targets, const AffectedPassiveEffect& effect) {
  for (const UserCharacterModel* target : targets) {
    auto* context = ContextOf(contexts, target);
    if (!context) continue;
    context->AffectedPassiveEffects.push_back(effect);
    if (effect.Parameters != std::vector{None}) Change(*context, effect);
  }
}

void GiveAbilities(Contexts& contexts, const Cards& cards, bool isOutGame) {
  for (const UserCharacterModel* card : cards) {
    for (const UserAbilityModel& ability : card->ActiveAbilities()) {
      const AbilityModel* row = ability.AbilityMaster;
      if (!row || (isOutGame && row->IsTriggeredOutgame != 1)) continue;
      Give(contexts, cards,
           {.Base = card,
            .PassiveType = Source::Ability,
            .AbilityType = row->AbilityType,
            .Parameters = ParametersIn(row->ParameterGroupId),
            .Value = ability.GetValue(),
            .Ability = ability},
           row->RangeTargetGroupId);
    }
  }
}

void GiveTagSkills(Contexts& contexts, const Cards& cards, bool isOutGame) {
  for (const UserCharacterModel* card : cards) {
    for (const TagModel* tag : card->TagModels()) {
      const auto carriers = std::ranges::count_if(
          cards, [&](const UserCharacterModel* one) { return std::ranges::count(one->TagModels(), tag) > 0; });
      if (carriers < tag->TriggerTargetNum) continue;
      if (isOutGame && (tag->AbilityType != Type::Buff || tag->IsTriggeredOutgame != 1)) continue;
      Give(contexts, cards,
           {.Base = card,
            .PassiveType = Source::TagSkill,
            .AbilityType = tag->AbilityType,
            .Parameters = ParametersIn(tag->ParameterGroupId),
            .Value = tag->Value,
            .Tag = tag},
           tag->RangeTargetGroupId);
    }
  }
}

void UseItems(Contexts& contexts, const Cards& cards, const std::vector<const UserItemModel*>& items) {
  using enum QuestEnums::BattleItemType;
  for (const UserItemModel* item : items) {
    if (DefineItemType(item->ItemId) != MiscEnums::ItemType::BattleItem) continue;
    const auto type = item->ItemMaster().BattleItemType;
    if (int(type) < 1 || int(type) > 11) continue;
    const auto parameter = type == AllHpUp ? Hp : type == AllAtkUp ? Atk : type == AllDefUp ? Def : None;
    Spread(contexts, cards,
           {.PassiveType = Source::BattleItem, .Parameters = {parameter}, .Value = item->ItemMaster().Value});
    if (type != GaugeUpAtBeginning) continue;
    for (auto& context : contexts) context.After.GaugeBonus = PerThousandToRate(item->ItemMaster().Value) - 1;
  }
}

}  // namespace

std::vector<CharacterEnums::Parameter> ParametersIn(int groupId) {
  std::vector<CharacterEnums::Parameter> parameters;
  for (const ParameterGroupModel& row : ParameterGroupMap.OrFirst(groupId)) parameters.push_back(row.Parameter);
  return parameters;
}

std::vector<UpdatedCharacterStatusContext> ComputePassiveEffects(const Formation& formation) {
  Cards cards;
  Contexts contexts;
  for (const TeamPlace& place : formation.Characters) {
    if (!place.Member) continue;
    const CharacterStatusContext base = place.ComputeBaseCharacterStatus();
    cards.push_back(place.Member);
    contexts.push_back({.Character = place.Member, .Before = base, .After = base});
  }
  GiveAbilities(contexts, cards, formation.IsOutGame);
  GiveTagSkills(contexts, cards, formation.IsOutGame);
  if (formation.League == MiscEnums::LeagueType::None) {
    UseItems(contexts, cards, formation.Items);
    if (formation.QuestEpisodeId < 0) return contexts;
    const QuestDetailModel& quest =
        QuestDetailMap.OrFirst(QuestEpisodeMap.OrFirst(formation.QuestEpisodeId).QuestDetailId);
    if (quest.QuestBuffTargetGroupId < 0 || quest.QuestBuffScaleFactor < 0) return contexts;
    Spread(contexts, Members(cards, quest.QuestBuffTargetGroupId),
           {.PassiveType = Source::QuestEffect,
            .Parameters = {quest.QuestBuffTargetParameter},
            .Value = quest.QuestBuffScaleFactor,
            .TargetGroupId = quest.QuestBuffTargetGroupId});
  } else if (const LeagueEventModel* event = FindCurrentPvpEvent(formation.League)) {
    Spread(contexts, Members(cards, event->LeagueBuffTargetGroupId),
           {.PassiveType = Source::PvpEventEffect,
            .Parameters = {CharacterEnums::Parameter(event->LeagueBuffTargetParameterGroupId)},
            .Value = event->LeagueBuffScaleFactor,
            .TargetGroupId = event->LeagueBuffTargetGroupId});
  }
  return contexts;
}

std::string BonusText(int targetGroupId, CharacterEnums::Parameter parameter, int value) {
  return Format("{0}{1}を{2}%アップ", DefineOwnerText(DefineTargetGroupContextsBy(targetGroupId)),
                GetTargetParameterName(parameter), std::abs(value - 1000) / 10.0);
}

std::vector<PassiveEffectDescription> DescribePassiveEffects(
    const std::vector<UpdatedCharacterStatusContext>& contexts) {
  std::vector<PassiveEffectDescription> rows;
  for (const UpdatedCharacterStatusContext& context : contexts) {
    for (const AffectedPassiveEffect& effect : context.AffectedPassiveEffects) {
      const bool isBonus = effect.TargetGroupId >= 0;
      if (!effect.Ability && !effect.Tag && !isBonus) continue;
      PassiveEffectDescription row{.ObjectCd = isBonus ? "" : context.Character->ObjectCd,
                                   .PassiveType = effect.PassiveType};
      if (isBonus) {
        row.Heading = effect.PassiveType == Source::QuestEffect ? "クエストボーナス" : "蒼穹闘技祭イベントバフ";
        row.Name = BonusText(effect.TargetGroupId, effect.Parameters.front(), effect.Value);
        row.Description = effect.PassiveType == Source::QuestEffect ? "このクエストのあいだ" : "イベントのあいだ";
      } else if (effect.Ability) {
        row.GenericId = effect.Ability->AbilityId;
        row.Heading = "パッシブスキル";
        row.Name = effect.Ability->Name();
        row.Description = effect.Ability->Description();
      } else {
        row.GenericId = effect.Tag->TagId;
        row.Heading = "タッグスキル";
        row.Name = effect.Tag->TagName;
        row.Description = effect.Tag->TagDescription;
      }
      const bool isKnown = std::ranges::any_of(rows, [&](const auto& one) {
        return one.PassiveType == row.PassiveType && one.GenericId == row.GenericId && one.ObjectCd == row.ObjectCd;
      });
      if (isKnown) continue;
      if (!isBonus) row.Card = std::make_shared<UserCharacterModel>(*context.Character);
      rows.push_back(std::move(row));
    }
  }
  return rows;
}
