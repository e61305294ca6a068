#include "game/deck/lineup.h"

#include <algorithm>
#include <set>

#include "engine/base/format.h"
#include "game/core/status.h"

namespace {

using Card = Lineup::Card;
using Place = Lineup::Place;

bool IsSameLook(Card a, Card b) {
  return a->CharacterCardMaster().CharacterAppearanceId == b->CharacterCardMaster().CharacterAppearanceId;
}

// A card cannot be linked to another one of the same look, nor two of them to one card.
bool FitTogether(const Place& place) {
  const auto& [first, second] = place.Links;
  const auto clash = [](Card a, Card b) { return a && b && IsSameLook(a, b); };
  return !clash(place.Member, first) && !clash(place.Member, second) && !clash(first, second);
}

LineupChange Refuse(std::string title, std::string_view text, Card card) {
  return {LineupChange::Refused, std::move(title), Format(text, card->Name())};
}
LineupChange RefuseForLinks(Card card) {
  return Refuse("チーム編成エラー", "{0}は現在のリンク枠にすでに編成されてます。", card);
}
LineupChange RefuseInTeam(Card card) {
  return Refuse("チーム編成エラー", "{0}はすでにチームにいるため、編成できません。", card);
}
LineupChange RefuseWithoutLeader() { return {LineupChange::Refused, "編成エラー", "リーダーを外すことはできません。"}; }

}  // namespace

bool IsSameCharacter(Card a, Card b) { return a->CharacterMaster().CharacterId == b->CharacterMaster().CharacterId; }

Place* Lineup::PlaceOf(Card card) {
  const auto found = std::ranges::find(Places, card, &Place::Member);
  return card && found != Places.end() ? &*found : nullptr;
}

Place Lineup::At(Card card) const {
  const auto found = std::ranges::find(Places, card, &Place::Member);
  return found != Places.end() ? *found : Place{card};
}

std::vector<Place> Lineup::At(const std::vector<std::shared_ptr<UserCharacterModel>>& cards) const {
  std::vector<Place> places;
  for (const auto& card : cards) places.push_back(At(card.get()));
  return places;
}

Place* Lineup::LinkedTo(Card card) {
  const auto found = std::ranges::find_if(
      Places, [&](const Place& place) { return place.Links[0] == card || place.Links[1] == card; });
  return card && found != Places.end() ? &*found : nullptr;
}

bool Lineup::Has(Card card) const {
  return card && std::ranges::any_of(Places, [&](const Place& place) {
           return place.Member == card || place.Links[0] == card || place.Links[1] == card;
         });
}

int Lineup::Count() const {
  return int(std::ranges::count_if(Places, [](const Place& place) { return place.Member; }));
}

void Lineup::Remove(Card card) {
  if (Place* place = PlaceOf(card)) *place = {};
  if (Place* place = LinkedTo(card)) std::ranges::replace(place->Links, card, nullptr);
}

bool CanJoin(const Lineup& team, Card card, Card instead) {
  if (instead && IsSameCharacter(instead, card)) return true;
  return std::ranges::none_of(team.Places, [&](const Place& place) {
    return place.Member && place.Member != card && IsSameCharacter(place.Member, card);
  });
}

int FaultOf(const Lineup& team, int unlockedLinks) {
  std::set<Card> cards;
  std::set<int> characters;
  for (std::size_t i = 0; i < team.Places.size(); ++i) {
    const Place& place = team.Places[i];
    if (place.Member && !characters.insert(place.Member->CharacterMaster().CharacterId).second)
      return Status::DeckDuplicateCardInADeck;
    for (Card card : {place.Member, place.Links[0], place.Links[1]}) {
      if (card && !cards.insert(card).second) return Status::DeckDuplicateCardInADeck;
    }
    for (std::size_t link = 0; link < place.Links.size(); ++link) {
      if (place.Links[link] && (!place.Member || LinkNumber(i, link) > unlockedLinks))
        return Status::DeckParameterInvalid;
    }
    if (!FitTogether(place)) return Status::DeckParameterInvalid;
  }
  return !team.Places[0].Member && !cards.empty() ? Status::DeckParameterInvalid : 0;
}

LineupChange PlanMember(const Lineup& team, std::size_t index, Card card) {
  LineupChange change{.After = team};
  Place& place = change.After.Places[index];
  if (!card) {
    if (index == 0) return RefuseWithoutLeader();
    place = {};
    return change;
  }
  if (place.Member == card) return change;
  if (!CanJoin(team, card, place.Member)) return RefuseInTeam(card);
  Place* linked = change.After.LinkedTo(card);
  if (linked) std::ranges::replace(linked->Links, card, nullptr);
  Place* other = change.After.PlaceOf(card);
  if (other && !place.Member && other == &change.After.Places[0]) return RefuseWithoutLeader();
  const bool losesLinks = other && !place.Member && other->Links != Place().Links;
  if (other) other->Member = place.Member;  // the two change places
  place.Member = card;
  if (losesLinks) other->Links = {};
  if (!FitTogether(place)) return RefuseForLinks(card);
  if (other && !FitTogether(*other)) return RefuseForLinks(other->Member);
  if (linked || losesLinks) {
    change.Kind = LineupChange::AsksFirst;
    change.Title = "解除確認";
    change.Text = "変更するとリンク設定が解除されます\nよろしいですか？";
  }
  return change;
}

LineupChange PlanLink(const Lineup& team, std::size_t index, std::size_t link, Card card) {
  LineupChange change{.After = team};
  Place& place = change.After.Places[index];
  Card& target = place.Links[link];
  if (!card || !place.Member) {
    target = nullptr;
    return change;
  }
  if (place.Member == card || IsSameLook(place.Member, card)) {
    return {LineupChange::Refused, "変更不可",
            "編成されているカードと同じシリーズのカードを\nリンクに設定することはできません。"};
  }
  Place* linked = change.After.LinkedTo(card);
  if (linked == &place) {
    if (target != card) std::swap(place.Links[0], place.Links[1]);
    return change;
  }
  const Place* member = change.After.PlaceOf(card);
  const auto refusal = "{0}はすでに編成もしくはリンクに設定されています。\n別シリーズのカードを選択してください。";
  if (member == &change.After.Places[0]) return Refuse("リンク編成エラー", refusal, card);
  change.After.Remove(card);
  target = card;
  if (!FitTogether(place)) return Refuse("リンク編成エラー", refusal, card);
  if (linked || member) {
    change.Kind = LineupChange::AsksFirst;
    change.Title = "解除確認";
    change.Text = member ? "変更するとチームから外れ、リンク設定も解除されます\nよろしいですか？"
                         : "変更すると現在他のカードに設定しているリンクが解除されます\nよろしいですか？";
  }
  return change;
}

LineupChange PlanToggle(const Lineup& team, Card card) {
  LineupChange change{.After = team};
  if (change.After.PlaceOf(card)) {
    change.After.Remove(card);
    return change;
  }
  const auto free = std::ranges::find(change.After.Places, nullptr, &Place::Member);
  if (free == change.After.Places.end()) return {LineupChange::Refused};
  if (!CanJoin(team, card)) return Refuse("編成エラー", "{0}はすでにチームにいるため、編成できません。", card);
  free->Member = card;
  return change;
}

std::string LinkOf(const UserDeckSlotModel& slot, std::size_t link) {
  return link < slot.linkCharacterCds.size() ? slot.linkCharacterCds[link] : "";
}

Lineup LineupOf(const std::vector<UserDeckSlotModel>& slots, const std::function<Card(const std::string&)>& find) {
  Lineup lineup;
  for (std::size_t i = 0; i < std::min(slots.size(), lineup.Places.size()); ++i) {
    lineup.Places[i].Member = find(slots[i].CharacterCd);
    for (std::size_t link = 0; link < LinksOfSlot; ++link) lineup.Places[i].Links[link] = find(LinkOf(slots[i], link));
  }
  return lineup;
}

void TakeOut(UserDeckModel& deck, std::string_view characterCd) {
  for (UserDeckSlotModel& slot : deck.Slots) {
    if (slot.CharacterCd == characterCd) slot = {};
    std::ranges::replace(slot.linkCharacterCds, characterCd, std::string());
  }
}
