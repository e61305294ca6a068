// Searches in the master data: rows that are valid now, and sums over rows.
#pragma once
#include <functional>

#include "game/core/display_texts.h"
#include "game/master/card_rows.h"
#include "game/master/player_rows.h"
#include "game/master/pvp_rows.h"
#include "game/master/shop_rows.h"

// The rows of a table that are valid now, in table order.
template <class Row>
std::vector<const Row*> LiveRows(const PlainTable<Row>& table) {
  std::vector<const Row*> live;
  for (const Row& row : table) {
    if (IsLive(row)) live.push_back(&row);
  }
  return live;
}

std::vector<const CharacterCardModel*> FetchValidMdCharacterCards();        // all cards that are released
std::vector<const CustomizeItemModel*> GetReleasedCustomizeItems();         // the moment of their release included
const LeagueEventModel* FindCurrentPvpEvent(MiscEnums::LeagueType league);  // of this week; or null
int TotalScoreOf(const LeagueRankModel& rank);                              // total points at which the rank begins

// Products that are not sold out come first, in the shop's order. The others follow in reverse order.
std::vector<const ShopModel*> GetSortedShops(ShopModel::DisplayTypes type,
                                             const std::function<bool(const ShopModel&)>& isSoldOut);

// The quotation on a card of this rarity.
const std::string& CommentOf(const CharacterSeriesAppearanceModel& look, CharacterEnums::Rarity rarity);

// The number of linked cards that a player of this level can use, and the level at which that number is reached.
int GetUnlockedDeckLinkCount(int level);
int GetUnlockedDeckLinkLevel(int linkCount);
