#include "game/deck/auto_formation.h"

#include <algorithm>

#include "game/character/link_bonus.h"

namespace {

using Card = Lineup::Card;
using Cards = std::vector<Card>;
constexpr std::size_t SampleCount = 100;  // of the strongest cards may be linked

int LookOf(Card card) { return card->CharacterCardMaster().CharacterAppearanceId; }

// The highest value first; equal ones keep their order.
template <class Function>
Cards Ranked(const Cards& cards, Function valueOf) {
  std::vector<std::pair<int, Card>> ranked;
  ranked.reserve(cards.size());
  for (Card card : cards) ranked.emplace_back(valueOf(card), card);
  std::ranges::stable_sort(ranked, std::greater(), &std::pair<int, Card>::first);
  Cards sorted;
  for (const auto& [value, card] : ranked) sorted.push_back(card);
  return sorted;
}

// Sorts the cards by their strength without links.
Cards Strongest(std::span<const std::shared_ptr<UserCharacterModel>> all) {
  Cards cards;
  for (const auto& card : all) cards.push_back(card.get());
  return Ranked(cards, [](Card card) { return card->GetViewDeckTotalPower(); });
}

// First as many fighters as a match needs, then the strongest of the others: no quest and no match takes a team in
// which too many support. With fewer fighters than that, all of them are members.
std::size_t ChooseMembers(Lineup& team, const Cards& pool) {
  using enum CharacterEnums::Style;
  std::size_t count = 0;
  for (; count < team.Places.size(); ++count) {
    const auto strongest = [&](auto suits) {
      return std::ranges::find_if(
          pool, [&](Card card) { return !team.PlaceOf(card) && CanJoin(team, card) && suits(card->Style()); });
    };
    auto next = pool.end();
    if (count < FightersOfSide)
      next = strongest([&](auto style) { return count == 0 ? style == Attack : style != Support; });
    if (count > 0 && next == pool.end()) next = strongest([](auto) { return true; });
    if (next == pool.end()) break;
    team.Places[count].Member = *next;
  }
  return count;
}

// Slots compete for the same cards: at each rank of its list a slot takes its own candidate when no other slot has that
// card there, or when it adds more to the slot than what the slots from number `rank` on have there.
class Links {
 public:
  Links(Lineup& team, std::size_t count, const Cards& pool) : _team(team), _count(count) {
    for (std::size_t i = 0; i < count; ++i) {
      const Card member = team.Places[i].Member;
      _ranked.push_back(Ranked(pool, [&](Card card) { return GetLinkTotalPowerIncreaseValue(*member, *card); }));
    }
  }

  void Fill(std::size_t link, int unlocked) {
    for (std::size_t i = 0; i < _count && LinkNumber(i, link) <= unlocked; ++i) _team.Places[i].Links[link] = Best(i);
  }

 private:
  Card Best(std::size_t index) const {
    std::vector<Cards> candidates;
    for (const Cards& ranked : _ranked) {
      Cards& left = candidates.emplace_back();
      std::ranges::copy_if(ranked, std::back_inserter(left), [&](Card card) { return !_team.Has(card); });
    }
    const Lineup::Place& place = _team.Places[index];
    const auto fits = [&](Card card) {
      return std::ranges::none_of(std::array{place.Member, place.Links[0], place.Links[1]},
                                  [&](Card one) { return one && LookOf(one) == LookOf(card); });
    };
    for (std::size_t rank = 0; rank < candidates[index].size(); ++rank) {
      const Card own = candidates[index][rank];
      if (!fits(own)) continue;
      const auto hasIt = [&](const Cards& list) { return list[rank]->CharacterCardId == own->CharacterCardId; };
      if (std::ranges::count_if(candidates, hasIt) == 1) return own;
      Cards rivals;
      for (std::size_t i = rank; i < candidates.size(); ++i) {
        if (fits(candidates[i][rank])) rivals.push_back(candidates[i][rank]);
      }
      const auto best = std::ranges::max_element(
          rivals, {}, [&](Card card) { return ComputeLinkCharacterTotalPower(*place.Member, *card); });
      if (best != rivals.end() && *best == own) return own;
    }
    return nullptr;
  }

  Lineup& _team;
  std::size_t _count;
  std::vector<Cards> _ranked;  // by slot
};

}  // namespace

Lineup ProcessAutoFormation(std::span<const std::shared_ptr<UserCharacterModel>> cards, int unlockedLinks) {
  Cards pool = Strongest(cards);
  Lineup team;
  const std::size_t count = ChooseMembers(team, pool);
  pool.resize(std::min(pool.size(), SampleCount));
  Links links(team, count, pool);
  for (std::size_t link = 0; link < LinksOfSlot; ++link) links.Fill(link, unlockedLinks);
  return team;
}
