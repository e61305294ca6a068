// The fighters for a quest or a league battle, in the order of choice, and the rules that a card may break. It holds
// pointers to cards: clear it when another screen opens, since a card may be gone afterwards.
#pragma once
#include <algorithm>
#include <optional>
#include <string>
#include <vector>

#include "game/card/target_groups.h"
#include "game/deck/lineup.h"

class FormationSelection {
 public:
  using Card = const UserCharacterModel*;
  struct Refusal {
    std::string Title, Text;
  };
  FormationSelection() = default;
  explicit FormationSelection(int questEpisodeId);
  FormationSelection(int required, TargetGroupContext limited);  // for a match, which takes no supporters

  const std::vector<Card>& Chosen() const { return _chosen; }
  int TurnOf(Card card) const;  // 0: it was not chosen
  int Required() const { return int(_capacity) / 100; }
  bool IsReady() const;  // as many as required, and one that the quest asks for

  // Nothing when the card may be chosen. Only the first reason is told.
  std::optional<Refusal> WhyNot(Card card, bool isCompanion = false) const;
  bool IsMasked(Card card) const;  // never allowed here, or the same character is chosen already
  void Add(Card card) { _chosen.push_back(card); }
  void Remove(Card card) { std::erase(_chosen, card); }
  void Clear() { _chosen.clear(); }

  // What is still missing, with colours: the count, and the characters that the quest asks for.
  std::string Advice() const;
  std::string LimitAdvice() const;

 private:
  bool IsWanted(Card card) const;
  bool FightsAlready(Card card) const {
    return std::ranges::any_of(_chosen, [card](Card one) { return IsSameCharacter(one, card); });
  }
  bool IsSupport(Card card) const { return card->Style() == CharacterEnums::Style::Support; }
  int CountSupports() const {
    return int(std::ranges::count_if(_chosen, [this](Card card) { return IsSupport(card); }));
  }

  int _episodeId = 0, _friendSupport = 0;
  QuestEnums::FormationCapacity _capacity = {};
  TargetGroupContext _limited;
  std::vector<Card> _chosen;
};
