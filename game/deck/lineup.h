// The places of a team and the rules for them. Screens check a change before it is made, the server checks what is
// saved.
#pragma once
#include <string>

#include "game/character/team_place.h"
#include "game/player/user_deck_model.h"

inline constexpr std::size_t DeckMaxSlots = 5;
inline constexpr std::size_t FightersOfSide = 3;  // in a match one for each round; the others of a team may support

// A team. It points to the player's cards, which are deleted when they are sold or used up: do not keep it while a task
// waits. Keep the cards' codes instead.
struct Lineup {
  using Card = TeamPlace::Card;
  using Place = TeamPlace;
  std::array<Place, DeckMaxSlots> Places;  // the first one leads

  Place* PlaceOf(Card card);   // the place where the card is a member; or null
  Place* LinkedTo(Card card);  // the place to which the card is linked; or null
  Place At(Card card) const;   // the member's place with its links; a card outside the team has none
  std::vector<Place> At(const std::vector<std::shared_ptr<UserCharacterModel>>& cards) const;
  int Count() const;          // members
  bool Has(Card card) const;  // as a member or linked
  void Remove(Card card);     // and the cards that are linked to it
  bool operator==(const Lineup&) const = default;
};

// Links open one after another: the first ones of all places, then the second ones.
constexpr int LinkNumber(std::size_t place, std::size_t link) { return int(place + link * DeckMaxSlots) + 1; }

// A team has one card of each character. `instead`: the member whose place the card takes.
bool IsSameCharacter(Lineup::Card a, Lineup::Card b);
bool CanJoin(const Lineup& team, Lineup::Card card, Lineup::Card instead = nullptr);

// What is wrong with a team: a status of the deck errors, or 0.
int FaultOf(const Lineup& team, int unlockedLinks);

// The effect of a choice on a team.
struct LineupChange {
  enum { Free, AsksFirst, Refused } Kind = Free;
  std::string Title = {}, Text = {};  // the question, or the reason; a full team needs none
  Lineup After = {};
};
// With null as card the place or the link becomes free.
LineupChange PlanMember(const Lineup& team, std::size_t place, Lineup::Card card);
LineupChange PlanLink(const Lineup& team, std::size_t place, std::size_t link, Lineup::Card card);
// While all five members are chosen anew, a tap adds or removes a card. Links are removed.
LineupChange PlanToggle(const Lineup& team, Lineup::Card card);

// The card that is linked at this place, by its code; empty while it is free.
std::string LinkOf(const UserDeckSlotModel& slot, std::size_t link);
// The team that these slots describe. `find` gives the card with a code, or null.
Lineup LineupOf(const std::vector<UserDeckSlotModel>& slots,
                const std::function<Lineup::Card(const std::string&)>& find);
// Takes a card that is gone out of a team. What was linked to it is free again.
void TakeOut(UserDeckModel& deck, std::string_view characterCd);
