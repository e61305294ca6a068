// What an icon in a list of cards tells besides the card: it depends on what the list is for.
#pragma once
#include "game/character/user_character_model.h"

struct CardMarks {
  bool IsGrey = false;    // cannot be chosen, or need not be
  bool TakesTaps = true;  // a grey one may still be tapped
  bool IsSelected = false, IsFavorite = false, IsProtected = false;
  bool IsLimitBreakReady = false, CanOverrideLimitBreak = false;
  std::string_view Use = {};    // 編成中: what the player does with it
  int Number = 0;               // its turn among the chosen; below 1: none
  std::string Percentage = {};  // what it adds to the base card
};

// `base`: the card whose links are chosen. While the favourite is picked, complete cards are not grey.
CardMarks MarksFor(CharacterEnums::Modes mode, const UserCharacterModel& card, const UserCharacterModel* base = nullptr,
                   bool isFavoriteMode = false);
// For the cards that can raise the skills of `base`.
CardMarks MarksForSkillFortify(const UserCharacterModel& card, const UserCharacterModel* base);
