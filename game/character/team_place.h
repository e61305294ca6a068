// A card in a team, with the cards linked to it there. It computes the card's values in the team; the card itself has
// only the values without links.
#pragma once
#include <array>

#include "game/card/character_status_context.h"
#include "game/card/user_character_model.h"

inline constexpr std::size_t LinksOfSlot = 2;

struct TeamPlace {
  using Card = const UserCharacterModel*;  // null: a free place
  Card Member = nullptr;
  std::array<Card, LinksOfSlot> Links{};
  bool operator==(const TeamPlace&) const = default;

  // What the linked cards add to the member, and the member's values with that.
  CardStats LinkStats() const;
  CardStats DeckStats() const { return Member->ViewDeckStats() + LinkStats(); }
  int GetDeckTotalPower() const { return Member->TotalPowerOf(DeckStats()); }
  CharacterStatusContext ComputeBaseCharacterStatus() const;  // before passive effects
};
