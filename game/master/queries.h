// Rows of the master data that count now, and sums over them.
#pragma once
#include <functional>

#include "game/core/display_texts.h"
#include "game/master/card_rows.h"
#include "game/master/player_rows.h"
#include "game/master/pvp_rows.h"
#include "game/master/shop_rows.h"

// The rows of a table that are live, in its order.
template <class Row>
std::vector<const Row*> LiveRows(const PlainTable<Row>& table) {
  std::vector<const Row*> live;
  for (const Row& row : table) {
    if (IsLive(row)) live.push_back(&row);
  }
  return live;
}

std::vector<const CharacterCardModel*> FetchValidMdCharacterCards();        // cards that can be had already
std::vector<const CustomizeItemModel*> GetReleasedCustomizeItems();         // their first instant counts
const LeagueEventModel* FindCurrentPvpEvent(MiscEnums::LeagueType league);  // they last seven days; or null
int TotalScoreOf(const LeagueRankModel& rank);                              // the points at which it begins

// Those still to be had first, each part by the rank that the shop gives them.
std::vector<const ShopModel*> GetSortedShops(ShopModel::DisplayTypes type,
                                             const std::function<bool(const ShopModel&)>& isSoldOut);

// What somebody says on a card of this rarity.
const std::string& CommentOf(const CharacterSeriesAppearanceModel& look, CharacterEnums::Rarity rarity);

// Places for linked cards that a player of this level has, and the level that brings so many.
int GetUnlockedDeckLinkCount(int level);
int GetUnlockedDeckLinkLevel(int linkCount);
