#include "game/player/user_model.h"

#include <algorithm>

#include "game/deck/user_deck_model.h"
#include "game/player/user_info_model.h"

namespace {
template <class List, class Test>
auto FirstOf(const List& list, Test test) {
  const auto found = std::ranges::find_if(list, [&](const auto& entry) { return entry && test(*entry); });
  return found == list.end() ? nullptr : *found;
}
}  // namespace

bool UserModel::IsFinishedTutorial() const { return Info && Info->TutorialStep == TutorialConst::FinishStep; }

bool UserModel::IsFinishedFunctionTutorial(TutorialConst::Flags flags) const {
  return Info && (Info->FunctionTutorialStep & int(flags)) == int(flags);
}

std::shared_ptr<UserCharacterModel> UserModel::GetCharacter(std::string_view objectCd) const {
  if (objectCd.empty() || !Characters) return nullptr;
  return FirstOf(*Characters, [&](const auto& card) { return card.ObjectCd == objectCd; });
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
