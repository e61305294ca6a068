// The marks on the icons in a list of cards. They depend on the purpose of the list.
#pragma once
#include "game/character/players_cards.h"

struct CardMarks {
  bool IsGrey = false;    // it cannot be chosen, or there is no use in choosing it
  bool TakesTaps = true;  // also possible for a grey card
  bool IsSelected = false, IsFavorite = false, IsProtected = false;
  bool IsLimitBreakReady = false, CanOverrideLimitBreak = false;
  CardUse Use = CardUse::None;  // the label over the icon
  bool IsSupport = false;       // the label for cards that do not fight, while `Use` is None
  int Number = 0;               // the position among the chosen cards; below 1: none
  std::string Percentage = {};  // how much the card would add to the base card
  int DropBonus = 0;            // per cent that a campaign adds to its rewards in quests; 0: no mark
};

CardMarks MarksOf(const UserCharacterModel& card);  // what every list shows
// One function for each purpose of a list. A screen that asks for a card greys out more cards for reasons of its own.
CardMarks MarksForList(const UserCharacterModel& card, bool isFavoriteMode = false);  // grey: fully grown
CardMarks MarksForExchange(const UserCharacterModel& card, bool isChosen);
CardMarks MarksForTraining(const UserCharacterModel& card);
// `use`: the card's use in the team that is being formed. A tap on a grey card tells why it does not fit.
CardMarks MarksForDeck(const UserCharacterModel& card, CardUse use, bool canBeSet);
CardMarks MarksForLink(const UserCharacterModel& card, CardUse use, const UserCharacterModel& base, bool canBeLinked);
CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base);  // null: none chosen
