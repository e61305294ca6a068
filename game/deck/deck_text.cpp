#include "game/deck/deck_text.h"

#include "engine/base/format.h"
#include "engine/base/json.h"
#include "game/deck/lineup.h"

namespace {

struct SlotText {
  RECORD((std::optional<std::string>, CharacterCd, "characterCd"),
         (std::vector<std::optional<std::string>>, LinkCharacterCds, "linkCharacterCds"))
};
struct DeckText {
  RECORD((std::optional<std::string>, DeckName, "deckName"), (std::string, DeckId, "deckId"),
         (std::vector<SlotText>, Slots, "slots"), (std::string, ForLeagueA, "forLeagueA"),  // "true" or "false"
         (std::string, ForLeagueS, "forLeagueS"))
};

std::optional<std::string> OrNull(const std::string& text) { return text.empty() ? std::nullopt : std::optional(text); }

DeckText TextOf(const UserDeckModel& deck) {
  DeckText text{.DeckName = deck.DeckName, .DeckId = std::to_string(deck.DeckId)};
  for (const UserDeckSlotModel& slot : deck.Slots)
    text.Slots.push_back({OrNull(slot.CharacterCd), {OrNull(LinkOf(slot, 0)), OrNull(LinkOf(slot, 1))}});
  text.ForLeagueA = deck.ForLeagueA ? "true" : "false";
  text.ForLeagueS = deck.ForLeagueS ? "true" : "false";
  return text;
}

}  // namespace

std::string WriteDecks(const std::vector<std::shared_ptr<UserDeckModel>>& decks) {
  std::vector<std::string> members;
  for (const auto& deck : decks) members.push_back(Format("\"{0}\":", deck->DeckId) + InAscii(ToJson(TextOf(*deck))));
  return "{" + Join(members, ",") + "}";
}

std::optional<std::vector<UserDeckModel>> ReadDecks(const std::string& text) {
  const auto texts = FromJson<std::map<std::string, DeckText>>(text);
  if (!texts) return std::nullopt;
  std::vector<UserDeckModel> decks;
  for (const auto& [id, read] : *texts) {
    UserDeckModel& deck = decks.emplace_back();
    if (!ReadNumber(id, deck.DeckId) || read.DeckId != id) return std::nullopt;
    deck.DeckName = read.DeckName.value_or("");
    for (const SlotText& slot : read.Slots) {
      auto& place = deck.Slots.emplace_back(slot.CharacterCd.value_or(""));
      for (const auto& link : slot.LinkCharacterCds) place.linkCharacterCds.push_back(link.value_or(""));
    }
    deck.ForLeagueA = read.ForLeagueA == "true";
    deck.ForLeagueS = read.ForLeagueS == "true";
  }
  return decks;
}
