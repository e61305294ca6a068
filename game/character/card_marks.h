// What an icon in a list of cards tells besides the card: it depends on what the list is for.
#pragma once
#include "game/character/players_cards.h"

struct CardMarks {
  bool IsGrey = false;    // cannot be chosen, or need not be
  bool TakesTaps = true;  // a grey one may still be tapped
  bool IsSelected = false, IsFavorite = false, IsProtected = false;
  bool IsLimitBreakReady = false, CanOverrideLimitBreak = false;
  CardUse Use = CardUse::None;  // the label over the icon
  bool IsSupport = false;       // a supporter does not fight; shown while the card has no use
  int Number = 0;               // its turn among the chosen; below 1: none
  std::string Percentage = {};  // what it adds to the base card
  int DropBonus = 0;            // per cent more that it brings from a quest, by a campaign; 0: no mark
};

CardMarks MarksOf(const UserCharacterModel& card);  // what every list shows
// By the purpose of the list. A screen that asks for a card adds its own reasons for a grey one.
CardMarks MarksForList(const UserCharacterModel& card, bool isFavoriteMode = false);  // complete cards are grey
CardMarks MarksForExchange(const UserCharacterModel& card, bool isChosen);
CardMarks MarksForTraining(const UserCharacterModel& card);
// `use`: what it does in the team that is being formed. A tap on a grey card tells why it does not fit.
CardMarks MarksForDeck(const UserCharacterModel& card, CardUse use, bool canBeSet);
CardMarks MarksForLink(const UserCharacterModel& card, CardUse use, const UserCharacterModel& base, bool canBeLinked);
CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base);  // null: none yet
