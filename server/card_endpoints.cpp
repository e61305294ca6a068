// Everything that changes single cards.
#include <map>

#include "engine/device/random.h"
#include "game/card/skill_fortify_rules.h"
#include "game/character/user_skill_fortify_model.h"
#include "game/core/collections.h"
#include "game/master/consts.h"
#include "game/master/rarity.h"
#include "game/player/item_manager.h"
#include "server/endpoints.h"
#include "server/gifts.h"
#include "server/titles.h"

namespace {

using Card = std::shared_ptr<UserCharacterModel>;

// Whether the card may be used up. Protected cards, the favourite and the first card of a team may not.
bool IsFree(const Account& player, const UserCharacterModel& card) {
  return !card.IsProtect() && card.ObjectCd != player.Info.FavoriteCharacterCd() &&
         UseIn(player.Decks, card.ObjectCd) != CardUse::Leader;
}

UserResponse ChangeFavorite(CallContext& context) {
  const Card card = context.Card(context.Text("favoriteCharacterCd"));
  if (!card) return context.Refuse(Status::NotFoundUserData);
  context.Player.Info.favoriteCharacterCd = card->ObjectCd;
  UserResponse answer;
  answer.Characters = Diff<UserCharacterModel>{.Updated = {{card}}};
  return answer;
}

UserResponse ChangeProtect(CallContext& context) {
  const Card card = context.Card(context.Text("characterCd"));
  if (!card) return context.Refuse(Status::NotFoundUserData);
  card->ToggleProtectStatus();
  return {};
}

UserResponse LimitBreakComplete(CallContext& context) {
  const Card card = context.Card(context.Text("characterCd"));
  if (!card) return context.Refuse(Status::NotFoundUserData);
  if (!card->IsTargetLimitBreakPanelReadyToExecute(context.Int("limit_break_sheet"))) {
    return context.Refuse(Status::LimitBreakPanelNotRight);
  }
  ++card->LimitBreak;
  card->Level = card->GetTrainingNextLevel(0);  // experience beyond the old limit counts now
  UserResponse answer;
  answer.Characters = Diff<UserCharacterModel>{.Updated = {{card}}};
  AwardTitles(context.World, context.Player, answer);
  return answer;
}

// Raises skills at random, as long as they can grow. Returns how many levels were used.
int RaiseSkills(UserCharacterModel& card, int levels) {
  int raised = 0;
  for (; raised < levels; ++raised) {
    std::vector<int*> open;
    for (int* level : {&card.AbilityLevel1, &card.AbilityLevel2, &card.AbilityLevel3, &card.SpecialAttackLevel}) {
      if (*level >= 1 && *level < MaxSkillLevel) open.push_back(level);
    }
    if (open.empty()) break;
    ++*PickAtRandom(open);
  }
  return raised;
}

int OpenBonuses(const UserCharacterModel& card) {
  return int(std::ranges::count_if(SkillBonusMap.Find(card.CharacterCardMaster().SkillBonusId),
                                   [&](const auto& row) { return row.OpenLevel <= card.TotalSkillLevel(); }));
}

UserSkillFortifyModel Fortify(CallContext& context, const Card& card, int levels) {
  UserSkillFortifyModel answer;
  answer.AlreadyMaxedBefore = card->IsSkillLevelsMax();
  const int bonuses = OpenBonuses(*card);
  answer.IncreasedLevel = RaiseSkills(*card, levels);
  answer.IsSucceeded = answer.IncreasedLevel > 0;
  answer.IsSkillBonusReleased = OpenBonuses(*card) > bonuses;
  answer.Characters = Diff<UserCharacterModel>{.Updated = {{card}}};
  AwardTitles(context.World, context.Player, answer);
  return answer;
}

// The base card inherits the limit break progress of the materials where that is higher.
bool TakeOverClears(UserCharacterModel& base, const UserCharacterModel& giver) {
  if (!base.CanYouOverrideLimitBreakPanelBy(giver)) return false;
  for (const UserLimitBreakPanel& theirs : giver.LimitBreakPanels) {
    const auto mine = std::ranges::find_if(base.LimitBreakPanels, [&](const auto& panel) {
      return panel.LimitBreakSheet == theirs.LimitBreakSheet && panel.EnemyPanelNum == theirs.EnemyPanelNum;
    });
    if (mine == base.LimitBreakPanels.end())
      base.LimitBreakPanels.push_back(theirs);
    else
      mine->ClearCount = std::max(mine->ClearCount, theirs.ClearCount);
  }
  return true;
}

// Why the materials cannot be used up for this card. Success when they can.
int FaultOf(const Account& player, const Card& base, const std::vector<Card>& materials) {
  if (!base || materials.empty()) return Status::NotMatchCondition;
  if (base->IsSkillLevelsMax()) return Status::BaseAlreadySkillMaxedOut;
  if (materials.size() > MostFortifyMaterials) return Status::MaxedOutSkillFortifyCharacter;
  for (const Card& card : materials) {
    const bool isAway = FindBy(player.Trainings, &UserTrainingModel::CharacterCd, card->ObjectCd) != nullptr;
    if (card == base || isAway || !IsFree(player, *card)) return Status::NotMatchCondition;
    if (&card->CharacterSeriesAppearanceMaster() != &base->CharacterSeriesAppearanceMaster())
      return Status::DifferentSeriesAppearance;
  }
  return Status::Success;
}

UserSkillFortifyModel FortifyByCharacter(CallContext& context) {
  const Card base = context.Card(context.Text("baseCharacterCd"));
  const auto cards = context.Cards("targetCharacterCds");
  const int fault = FaultOf(context.Player, base, cards.value_or(std::vector<Card>()));
  if (fault != Status::Success) return context.Refuse(fault);
  std::vector<std::string> ids;
  for (const Card& card : *cards) ids.push_back(card->ObjectCd);
  UserResponse paid;
  if (!Pay(context, {ContentType::Item, ItemConst::MarkaId, DefineCostPerFortifyCharacters(*cards)}, paid)) {
    return context.Refuse(Status::NotEnoughGoldToFortify);
  }
  int levels = 0;
  bool tookOver = false;
  for (const Card& card : *cards) {
    tookOver |= TakeOverClears(*base, *card);
    constexpr int Fine = 1'000'000;
    if (RandomInt(1, Fine) <= SkillFortifyChance(*base, *card) * Fine)
      levels += ComputeExpectedSkillLevelUpBy(*base, {{card}});
  }
  UserSkillFortifyModel answer = Fortify(context, base, levels);
  answer.IsLimitBreakPanelUpdated = tookOver;
  answer.Characters->Deleted = context.Remove(ids);
  answer.Decks = context.Player.Decks;
  return answer;
}

UserSkillFortifyModel FortifyByItem(CallContext& context) {
  const Card base = context.Card(context.Text("baseCharacterCd"));
  const auto items = FromJson<ItemSet>(context.Text("itemSet"));
  const bool fits = base && items && items->ItemId == FactsOf(base->Rarity()).SkillFortifyItem;
  if (!fits || !context.Has(items->ItemId, items->Count)) return context.Refuse(Status::NotEnoughSKillFortifyItem);
  if (items->Count > base->TotalSkillMaxLevel() - base->TotalSkillLevel())
    return context.Refuse(Status::BaseAlreadySkillMaxedOut);
  UserResponse paid;
  if (!Pay(context, {ContentType::Item, ItemConst::MarkaId, CostPerFortify(base->Rarity(), items->Count)}, paid))
    return context.Refuse(Status::NotEnoughGoldToFortify);
  UserSkillFortifyModel answer = Fortify(context, base, items->Count);
  answer.Items = context.Spend(items->ItemId, items->Count);
  return answer;
}

UserResponse Sell(CallContext& context) {
  const auto cards = context.Cards("characterCds");
  if (!cards || cards->empty()) return context.Refuse(Status::NotMatchCondition);
  std::vector<std::string> ids;
  std::map<int, int> rewards;
  for (const Card& card : *cards) {
    if (!IsFree(context.Player, *card)) return context.Refuse(Status::NotMatchCondition);
    ids.push_back(card->ObjectCd);
    for (const CharacterSellModel& row : CharacterSellMap.Find(card->CharacterCardMaster().CharacterSellId)) {
      rewards[row.ItemId] += row.Value;
    }
  }
  UserResponse answer;
  answer.Characters.emplace().Deleted = context.Remove(ids);
  for (const auto& [itemId, count] : rewards) Give(context, {ContentType::Item, itemId, count}, answer);
  answer.Decks = context.Player.Decks;
  return answer;
}

}  // namespace

void AddCardEndpoints(Endpoints& endpoints) {
  endpoints["character/changeFavoriteCharacter"] = Answers<ChangeFavorite>();
  endpoints["character/changeProtect"] = Answers<ChangeProtect>();
  endpoints["character/limitBreakComplete"] = Answers<LimitBreakComplete>();
  endpoints["character/skillFortifyByCharacter"] = Answers<FortifyByCharacter>();
  endpoints["character/skillFortifyByItem"] = Answers<FortifyByItem>();
  endpoints["character/sell"] = Answers<Sell>();
}
