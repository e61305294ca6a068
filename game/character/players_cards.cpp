#include "game/character/players_cards.h"

#include <algorithm>

#include "game/character/training_manager.h"
#include "game/core/collections.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

static const UserModel& User() { return App::Get<UserManager>().GetUser(); }

const UserCharacters& PlayersCards() {
  static const UserCharacters none;
  return User().Characters ? *User().Characters : none;
}

bool IsFavorite(const UserCharacterModel& card) {
  return !card.ObjectCd.empty() && User().Info && User().Info->favoriteCharacterCd == card.ObjectCd;
}

bool IsTraining(const UserCharacterModel& card) {
  return FindBy(App::Get<TrainingManager>().Models(), &UserTrainingModel::CharacterCd, card.ObjectCd) != nullptr;
}

CardUse UseOf(const UserCharacterModel& card) {
  const CardUse use = UseIn(User().Decks, card.ObjectCd);
  return use == CardUse::None && IsTraining(card) ? CardUse::Training : use;
}

bool IsInDeck(const UserCharacterModel& card) { return UseIn(User().Decks, card.ObjectCd) != CardUse::None; }

bool CanExchange(const UserCharacterModel& card) {
  return !card.IsProtect() && !IsFavorite(card) && UseIn(User().Decks, card.ObjectCd) != CardUse::Leader;
}

bool CanBeMaterial(const UserCharacterModel& card) { return CanExchange(card) && !IsTraining(card); }

bool ShouldLimitBreakBadge(const UserCharacterModel& card) {
  const auto hasTwin = [&] {
    return std::ranges::count(PlayersCards(), card.CharacterCardId, &UserCharacterModel::CharacterCardId) > 1;
  };
  return (card.TotalSkillLevel() != card.TotalSkillMaxLevel() && hasTwin()) || card.CanLimitBreakPerformable();
}

bool CanOverrideLimitBreak(const UserCharacterModel& card) {
  const auto* look = &card.CharacterSeriesAppearanceMaster();
  bool canTake = false;
  for (const auto& other : PlayersCards()) {
    if (&other->CharacterSeriesAppearanceMaster() != look) continue;
    if (other->Rarity() > card.Rarity()) return false;
    canTake = canTake || (other->Rarity() < card.Rarity() && card.CanYouOverrideLimitBreakPanelBy(*other));
  }
  return canTake;
}
