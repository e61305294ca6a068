#include "game/player/user_deck_model.h"

#include <algorithm>

CardUse UseIn(const UserDeckModel& deck, std::string_view characterCd) {
  if (characterCd.empty()) return CardUse::None;
  CardUse use = CardUse::None;
  for (const UserDeckSlotModel& slot : deck.Slots) {
    if (slot.CharacterCd == characterCd) return &slot == deck.Slots.data() ? CardUse::Leader : CardUse::Member;
    if (std::ranges::count(slot.linkCharacterCds, characterCd) > 0) use = CardUse::Linked;
  }
  return use;
}

CardUse UseIn(const std::vector<std::shared_ptr<UserDeckModel>>& decks, std::string_view characterCd) {
  CardUse use = CardUse::None;
  for (const auto& deck : decks) use = std::max(use, UseIn(*deck, characterCd));
  return use;
}
