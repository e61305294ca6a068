#include "game/player/user_model.h"

#include <algorithm>

#include "game/card/user_character_model.h"
#include "game/player/user_deck_model.h"
#include "game/player/user_info_model.h"

namespace {
template <class List, class Test>
auto FirstOf(const List& list, Test test) {
  const auto found = std::ranges::find_if(list, [&](const auto& entry) { return entry && test(*entry); });
  return found == list.end() ? nullptr : *found;
}
}  // namespace

std::string UserModel::UserId() const { return Info->UserId(); }
std::string UserModel::UserName() const { return Info->UserName(); }
std::string UserModel::FavoriteCharacterCd() const { return Info->FavoriteCharacterCd(); }
int UserModel::Level() const { return Info->Level(); }
int UserModel::Exp() const { return Info->Exp(); }
int UserModel::AchievementId() const { return Info->AchievementId(); }
int UserModel::TutorialStep() const { return Info->TutorialStep; }
int UserModel::CmCount() const { return Info->CmCount(); }
std::int64_t UserModel::Gold() const { return Info->Gold(); }
std::int64_t UserModel::FreeGem() const { return Info->FreeGem(); }
std::int64_t UserModel::PaidGem() const { return Info->PaidGem(); }
std::int64_t UserModel::TotalGem() const { return Info->TotalGem(); }

bool UserModel::IsFinishedTutorial() const { return Info && Info->TutorialStep == TutorialConst::FinishStep; }

bool UserModel::IsFinishedFunctionTutorial(TutorialConst::Flags flags) const {
  return Info && (Info->FunctionTutorialStep & int(flags)) == int(flags);
}

std::shared_ptr<UserCharacterModel> UserModel::GetCharacter(std::string_view objectCd) const {
  if (objectCd.empty() || !Characters) return nullptr;
  return FirstOf(*Characters, [&](const auto& card) { return card.ObjectCd == objectCd; });
}

std::vector<std::shared_ptr<UserCharacterModel>> UserModel::MembersOf(const UserDeckModel& deck) const {
  std::vector<std::shared_ptr<UserCharacterModel>> members;
  for (const UserDeckSlotModel& slot : deck.Slots) {
    if (auto card = GetCharacter(slot.CharacterCd)) members.push_back(std::move(card));
  }
  return members;
}

std::shared_ptr<UserDeckModel> UserModel::GetLeagueDeck(MiscEnums::LeagueType league) const {
  const auto flag = league == MiscEnums::LeagueType::SLeague ? &UserDeckModel::ForLeagueS : &UserDeckModel::ForLeagueA;
  const auto chosen = FirstOf(Decks, [&](const auto& deck) { return deck.*flag; });
  return chosen || Decks.empty() ? chosen : Decks.front();
}

std::shared_ptr<UserDeckModel> UserModel::GetBattleShipDeck() const {
  const int chosen = Info ? std::max(Info->BattleShipDeckId, 1) : 1;  // the first one, until another was chosen
  return FirstOf(Decks, [&](const auto& deck) { return deck.DeckId == chosen; });
}
