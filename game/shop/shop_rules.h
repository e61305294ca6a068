// The rules for which products a player can buy, and how often. Client and server use the same functions.
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>

#include "game/enums/shop_enums.h"
#include "game/master/shop_rows.h"

struct PurchaseLimit;
struct UserQuestEpisode;

// How often a player has bought a product, as counted by the server.
struct UserPurchaseHistoryModel {
  RECORD((int, ShopId, "sid"), (int, Total, "ttq"),  // in this month if the limit is a monthly one
         (int, Weekly, "wq"), (int, Today, "tdq"), (int, HalfDay, "hdq"), (int, Hourly, "hq"))
};

// What the rules need to know of a player.
struct Buyer {
  int Level = 1, QuestSeries = 0;  // the latest main series in view
  std::string TutorialCompleteDate;
  std::map<int, UserPurchaseHistoryModel> Bought = {};  // by ShopId
  std::set<int> LoginBonuses = {};                      // the player's running ones
};
int LatestQuestSeries(const std::vector<std::shared_ptr<UserQuestEpisode>>& records);

enum class PurchaseTypes { Unknow, Cash, WatchAds };
PurchaseTypes PurchaseTypeOf(const ShopModel& shop);
std::string PriceOf(const ShopModel& shop);  // such as "¥1,200"

bool IsReleased(const ShopModel& shop, const Buyer& buyer);
std::string EndOfSale(const ShopModel& shop, const Buyer& buyer);    // empty when it has none
int RemainingLimitCount(const ShopModel& shop, const Buyer& buyer);  // in the current term
bool IsUnderLimited(const ShopModel& shop, const Buyer& buyer);      // sold out in this term
std::string LimitedOpenMessage(const ShopModel& shop);               // when the limit is reset; may be empty

// The products of a tab in their order, with those that are sold out at the end.
std::vector<const ShopModel*> GetReleasedSortedShops(ShopModel::DisplayTypes type, const Buyer& buyer);
// The products that open between two player levels.
std::vector<const ShopModel*> GetLiberatedMdShops(int level, int levelBefore);
ShopModel::DisplayTypes DefineFromTransitionId(int shopId);  // the tab that a link leads to

// ---- the monthly limit by age

struct AgeBracket {
  ShopEnums::PurchaseAgeLimitType Type;
  const char* Name;
  int YenInMonth;
};
const AgeBracket& BracketOf(ShopEnums::PurchaseAgeLimitType type);
// Players younger than 20 have to confirm their age each month.
bool NeedUpdateAgeLimit(const std::optional<PurchaseLimit>& limit);
