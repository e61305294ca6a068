#include "game/master/queries.h"

#include <algorithm>
#include <limits>

#include "game/core/server_timer.h"

std::vector<const CharacterCardModel*> FetchValidMdCharacterCards() {
  std::vector<const CharacterCardModel*> valid;
  for (const CharacterCardModel& card : CharacterCardMap) {
    if (!card.ReleaseAt.empty() && IsWithinDuration(card.ReleaseAt, "")) valid.push_back(&card);
  }
  return valid;
}

std::vector<const CustomizeItemModel*> GetReleasedCustomizeItems() {
  std::vector<const CustomizeItemModel*> released;
  for (const CustomizeItemModel& item : CustomizeItemModels) {
    if (App::Get<ServerTimer>().IsValidityDateTime(item.ReleaseAt, "")) released.push_back(&item);
  }
  return released;
}

const LeagueEventModel* FindCurrentPvpEvent(MiscEnums::LeagueType league) {
  const ServerTimer& timer = App::Get<ServerTimer>();
  for (const LeagueEventModel& event : LeagueEventMap.Find(league)) {
    if (event.ReleaseAt.empty()) continue;
    const Span since = timer.GetServerTimeNow() - timer.Parse(event.ReleaseAt);
    if (since > Span(0) && since < std::chrono::days(7)) return &event;
  }
  return nullptr;
}

int TotalScoreOf(const LeagueRankModel& rank) {
  int score = 0;
  for (const LeagueRankModel& lower : LeagueRankMap.Find(rank.LeagueType)) {
    if (&lower == &rank) break;
    score += lower.ThresholdPoint;
  }
  return score;
}

std::vector<const ShopModel*> GetSortedShops(ShopModel::DisplayTypes type,
                                             const std::function<bool(const ShopModel&)>& isSoldOut) {
  std::vector<const ShopModel*> shops;
  for (const ShopModel& shop : ShopMap) {
    if (shop.DisplayType == type) shops.push_back(&shop);
  }
  std::ranges::stable_sort(shops, std::greater(), [&](const ShopModel* shop) {
    const bool isOnSale = !isSoldOut(*shop);
    return std::pair(isOnSale, isOnSale ? shop->DisplayNum : -shop->DisplayNum);
  });
  return shops;
}

const std::string& CommentOf(const CharacterSeriesAppearanceModel& look, CharacterEnums::Rarity rarity) {
  return rarity >= CharacterEnums::Rarity::SR && !look.CommentSR.empty() ? look.CommentSR : look.Comment;
}

int GetUnlockedDeckLinkCount(int level) {
  int count = 0;
  for (const UserRankModel& rank : UserRankMasters) {
    if (rank.UserRank <= level) count += std::max(rank.AddLinkSlot, 0);
  }
  return count;
}

int GetUnlockedDeckLinkLevel(int linkCount) {
  std::vector<const UserRankModel*> ranks;
  for (const UserRankModel& rank : UserRankMasters) ranks.push_back(&rank);
  std::ranges::stable_sort(ranks, {}, &UserRankModel::UserRank);
  int count = 0;
  for (const UserRankModel* rank : ranks) {
    count += std::max(rank->AddLinkSlot, 0);
    if (count >= linkCount) return rank->UserRank;
  }
  return std::numeric_limits<int>::max();
}
