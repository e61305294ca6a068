// Saves the player's teams.
#include "game/core/constants.h"
#include "game/deck/deck_text.h"
#include "game/deck/lineup.h"
#include "game/master/queries.h"
#include "game/player/ng_words.h"
#include "server/endpoints.h"

namespace {

bool IsDeckName(const std::string& text) {
  const int length = TextLength(text);
  return IsName(text) && length >= DeckNameLength.Min && length <= DeckNameLength.Max;
}

// 0 when the team is valid, else the status to answer with.
int RefusalOf(const CallContext& context, const UserDeckModel& deck) {
  const Account& player = context.Player;
  const int limit = player.Info.LimitCount ? player.Info.LimitCount->Deck : 1;
  if (deck.DeckId < 1 || deck.DeckId > limit) return Status::DeckMaxOut;
  if (!IsDeckName(deck.DeckName) || deck.Slots.size() != DeckMaxSlots) return Status::DeckParameterInvalid;
  if (IsNgWord(deck.DeckName)) return Status::USER_NAME_INCLUDED_NG_WORD;
  const auto hasTooMany = [](const UserDeckSlotModel& slot) { return slot.linkCharacterCds.size() > LinksOfSlot; };
  if (std::ranges::any_of(deck.Slots, hasTooMany)) return Status::DeckParameterInvalid;
  bool hasAll = true;
  const Lineup lineup = LineupOf(deck.Slots, [&](const std::string& code) -> Lineup::Card {
    const Lineup::Card card = code.empty() ? nullptr : context.Card(code).get();
    hasAll &= code.empty() || card;
    return card;
  });
  return hasAll ? FaultOf(lineup, GetUnlockedDeckLinkCount(player.Info.Level())) : Status::DeckIncludeCardNotHave;
}

UserResponse Update(CallContext& context) {
  const auto decks = ReadDecks(context.Text("deckJson"));
  if (!decks) return context.Refuse(Status::DeckParameterInvalid);
  for (const UserDeckModel& deck : *decks) {
    if (const int status = RefusalOf(context, deck)) return context.Refuse(status);
  }
  const auto serveOnce = [&](auto flag) { return std::ranges::count(*decks, true, flag) <= 1; };
  if (!serveOnce(&UserDeckModel::ForLeagueA) || !serveOnce(&UserDeckModel::ForLeagueS))
    return context.Refuse(Status::DeckParameterInvalid);
  auto& kept = context.Player.Decks;
  for (const UserDeckModel& deck : *decks) {
    std::erase_if(kept, [&](const auto& one) { return one->DeckId == deck.DeckId; });
    kept.push_back(std::make_shared<UserDeckModel>(deck));
    kept.back()->ObjectCd = "d" + std::to_string(deck.DeckId);
  }
  std::ranges::sort(kept, {}, &UserDeckModel::DeckId);
  UserResponse answer;
  answer.Decks = kept;
  return answer;
}

}  // namespace

void AddDeckEndpoints(Endpoints& endpoints) { endpoints["deck/update"] = Answers<Update>(); }
