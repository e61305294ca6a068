#include "game/deck/deck_manager.h"

#include <algorithm>

#include "engine/base/log.h"
#include "game/core/collections.h"
#include "game/core/record_changes.h"
#include "game/deck/deck_errors.h"
#include "game/deck/deck_text.h"
#include "game/net/api_client.h"
#include "game/player/outbox.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"

namespace {

constexpr Call<UserResponse> GetUserData{"deck", "getUserData", DeckErrors};

UserModel& User() { return App::Get<UserManager>().GetUser(); }

UserDeckPtr MakeDefault(int deckId, const std::string& leader) {
  auto deck = std::make_shared<UserDeckModel>();
  deck->DeckId = deckId;
  deck->DeckName = Format("チーム{0}", deckId);
  deck->Slots.resize(DeckMaxSlots);
  deck->Slots[0].CharacterCd = leader;
  return deck;
}

bool UserDeckModel::* FlagOf(MiscEnums::LeagueType league) {
  return league == MiscEnums::LeagueType::ALeague ? &UserDeckModel::ForLeagueA : &UserDeckModel::ForLeagueS;
}

}  // namespace

extern constexpr OutboxEntry TeamsEntry{"deck", {"deck", "update", DeckErrors}, [](const Params& value) {
                                          if (const auto decks = ReadDecks(value.at(0).Value))
                                            App::Get<DeckManager>().Restore(*decks);
                                        }};

const std::vector<UserDeckPtr>& DeckManager::Decks() {
  std::vector<UserDeckPtr>& decks = User().Decks;
  constexpr int Most = 100;  // whatever the server says
  const int told = User().Info && User().Info->LimitCount ? User().Info->LimitCount->Deck : 1;
  const std::size_t limit(std::clamp(told, 1, Most));
  if (decks.size() >= limit) return decks;
  const bool hasCards = User().Characters && !User().Characters->empty();
  const std::string leader = !decks.empty() && !decks.front()->Slots.empty() ? decks.front()->Slots.front().CharacterCd
                             : hasCards                                      ? User().Characters->front()->ObjectCd
                                                                             : "";
  while (decks.size() < limit) decks.push_back(MakeDefault(decks.empty() ? 1 : decks.back()->DeckId + 1, leader));
  RecordChanged();
  return decks;
}

UserDeckPtr DeckManager::GetDeck(int deckId) { return FindBy(Decks(), &UserDeckModel::DeckId, deckId); }

Lineup DeckManager::LineupOf(const UserDeckModel& deck) const {
  return ::LineupOf(deck.Slots, [](const std::string& code) { return User().GetCharacter(code).get(); });
}

Lineup DeckManager::LineupOf(int deckId) {
  const UserDeckPtr deck = GetDeck(deckId);
  return deck ? LineupOf(*deck) : Lineup();
}

void DeckManager::ChangeLineup(int deckId, const Lineup& lineup) {
  const UserDeckPtr deck = GetDeck(deckId);
  if (!deck) return;
  // A card may have been sold or used up while the player chose.
  const auto codeOf = [](Lineup::Card card) {
    return card && User().GetCharacter(card->ObjectCd) ? card->ObjectCd : std::string();
  };
  deck->Slots.clear();
  for (const Lineup::Place& place : lineup.Places)
    deck->Slots.push_back({codeOf(place.Member), {codeOf(place.Links[0]), codeOf(place.Links[1])}});
  Changed();
}

void DeckManager::ChangeName(int deckId, std::string name) {
  const UserDeckPtr deck = GetDeck(deckId);
  if (!deck || deck->DeckName == name) return;
  deck->DeckName = std::move(name);
  Changed();
}

void DeckManager::SetLeagueType(int deckId, MiscEnums::LeagueType league) {
  const UserDeckPtr chosen = GetDeck(deckId);
  if (!chosen) return;
  for (const UserDeckPtr& deck : Decks()) (*deck).*FlagOf(league) = deck == chosen;
  Changed();
}

int DeckManager::GetDeckIdForLeague(MiscEnums::LeagueType league) {
  for (const UserDeckPtr& deck : Decks()) {
    if ((*deck).*FlagOf(league)) return deck->DeckId;
  }
  Log::Warn("no team was chosen for league {0}", int(league));
  return Decks().empty() ? 0 : Decks().front()->DeckId;
}

void DeckManager::Restore(const std::vector<UserDeckModel>& chosen) {
  for (UserDeckModel deck : chosen) {
    const UserDeckPtr held = GetDeck(deck.DeckId);
    if (!held) continue;
    deck.ObjectCd = held->ObjectCd;
    CopySent(*held, deck);
  }
  RecordChanged();
}

void DeckManager::Changed() {
  RecordChanged();
  App::Get<Outbox>().Put(TeamsEntry, {{"deckJson", WriteDecks(Decks())}});
}

Task<> DeckManager::LoadUserData(Caller by) { co_await SendNeeded(GetUserData.From(by)); }
