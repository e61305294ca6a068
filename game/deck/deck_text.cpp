#include "game/deck/deck_text.h"

#include "engine/base/format.h"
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

std::string Unit(unsigned unit) {
  constexpr char digits[] = "0123456789abcdef";
  std::string text = "\\u0000";
  for (std::size_t i = 0; i < 4; ++i) text[5 - i] = digits[unit >> (4 * i) & 15];
  return text;
}

// JSON text in which every letter outside ASCII is written as its number.
std::string InAscii(std::string_view json) {
  std::string text;
  for (std::size_t i = 0; i < json.size();) {
    const auto first = static_cast<unsigned char>(json[i++]);
    if (first < 0x7F) {
      text += char(first);
      continue;
    }
    unsigned letter = first < 0x80 ? first : first < 0xE0 ? first & 31 : first < 0xF0 ? first & 15 : first & 7;
    while (first >= 0x80 && i < json.size() && (json[i] & 0xC0) == 0x80) letter = letter << 6 | (json[i++] & 63);
    if (letter >= 0x10000) {
      text += Unit(0xD800 + ((letter - 0x10000) >> 10));
      letter = 0xDC00 + ((letter - 0x10000) & 0x3FF);
    }
    text += Unit(letter);
  }
  return text;
}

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
