#include "game/character/card_make.h"

#include <algorithm>

#include "game/master/consts.h"
#include "game/master/rarity.h"

UserCharacterModel CreateCharacter(const CardSpec& spec) {
  UserCharacterModel card;
  card.CharacterCardId = spec.CardId;
  card.Level = spec.Level;
  card.LimitBreak = spec.LimitBreak;
  card.AbilityLevel1 = spec.Ability1;
  card.AbilityLevel2 = spec.Ability2;
  card.AbilityLevel3 = spec.Ability3;
  card.SpecialAttackLevel = spec.SpecialAttack;
  card.overdriveAttackLevel = spec.OverdriveAttack;
  return card;
}

UserCharacterModel CreateByCatalog(const CharacterCardModel& card) {
  const RarityFacts& rarity = FactsOf(card.Rarity);
  const auto level = [](std::int64_t skill) { return skill >= 1 ? MaxSkillLevel : 0; };
  UserCharacterModel made = CreateCharacter({.CardId = card.CharacterCardId,
                                             .Level = ConstOr(rarity.MaxLevelKey, 1),
                                             .LimitBreak = rarity.Sheets,
                                             .Ability1 = MaxSkillLevel,
                                             .Ability2 = MaxSkillLevel,
                                             .Ability3 = level(card.AbilityId3),
                                             .SpecialAttack = level(card.SpecialAttackId),
                                             .OverdriveAttack = level(card.OverdriveAttackId)});
  made.IsCatalogSpec = true;
  return made;
}

std::optional<UserCharacterModel> FavoriteCharacterOf(const UserCacheModel& player) {
  const auto found = std::ranges::find(player.Characters, player.FavoriteCharacterCd, &UserCacheCharacterModel::Id);
  if (player.FavoriteCharacterCd.empty() || found == player.Characters.end()) return std::nullopt;
  return CreateCharacter({.CardId = found->CharacterCardId,
                          .Level = found->Level,
                          .LimitBreak = found->LimitBreak,
                          .Ability1 = found->Ability1Level,
                          .Ability2 = found->Ability2Level,
                          .Ability3 = found->Ability3Level,
                          .SpecialAttack = found->SpecialAttackLevel,
                          .OverdriveAttack = found->OverdriveAttackLevel});
}
