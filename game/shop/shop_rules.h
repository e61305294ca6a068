// What is for sale, for whom, and how often. The server refuses by the same rules by which the shop shows its products.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/enums/shop_enums.h"
#include "game/master/shop_rows.h"

struct PurchaseLimit;
struct UserQuestEpisode;

// How often a player has bought a product. Only the server counts.
struct UserPurchaseHistoryModel {
  RECORD((int, ShopId, "sid"), (int, Total, "ttq"),  // in this month, where the limit is that of a month
         (int, Weekly, "wq"), (int, Today, "tdq"), (int, HalfDay, "hdq"), (int, Hourly, "hq"))
};

// What the rules ask of a player.
struct Buyer {
  int Level = 1, QuestSeries = 0;  // the furthest one that was reached
  std::string TutorialCompleteDate;
  std::map<int, UserPurchaseHistoryModel> Bought = {};  // by product
  std::set<int> LoginBonuses = {};                      // that are running
};
int LatestQuestSeries(const std::vector<std::shared_ptr<UserQuestEpisode>>& records);

enum class PurchaseTypes { Unknow, Cash, WatchAds };
PurchaseTypes PurchaseTypeOf(const ShopModel& shop);
std::string PriceOf(const ShopModel& shop);  // ¥1,200, or how else it is had

bool IsReleased(const ShopModel& shop, const Buyer& buyer);
std::string EndOfSale(const ShopModel& shop, const Buyer& buyer);    // empty: none
int RemainingLimitCount(const ShopModel& shop, const Buyer& buyer);  // in the term that runs now
bool IsUnderLimited(const ShopModel& shop, const Buyer& buyer);      // sold out for now
std::string LimitedOpenMessage(const ShopModel& shop);               // when it can be had again; or empty

// The products of a tab in their order, sold out ones last.
std::vector<const ShopModel*> GetReleasedSortedShops(ShopModel::DisplayTypes type, const Buyer& buyer);
// Those that a player finds who has risen since.
std::vector<const ShopModel*> GetLiberatedMdShops(int level, int levelBefore);
ShopModel::DisplayTypes DefineFromTransitionId(int shopId);  // the tab that a link leads to

// ---- how much money somebody of an age may spend

struct AgeBracket {
  ShopEnums::PurchaseAgeLimitType Type;
  const char* Name;
  int YenInMonth;
};
const AgeBracket& BracketOf(ShopEnums::PurchaseAgeLimitType type);
// Whoever is younger than 20 says so again each month.
bool NeedUpdateAgeLimit(const std::optional<PurchaseLimit>& limit);
