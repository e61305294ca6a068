#include "game/pvp/battle_ship_manager.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

namespace {
template <class Row>
bool IsOpen(const Row& row) {
  return App::Get<ServerTimer>().IsValidityDateTime(row.ReleaseAt, row.CloseAt);
}

template <class Condition>
const BattleShipModel* FirstShip(Condition condition) {
  const auto found = std::ranges::find_if(BattleShipMasters, condition);
  return found == BattleShipMasters.end() ? nullptr : &*found;
}
}  // namespace

const BattleShipModel* GetOpenedBattleShip() { return FirstShip(IsOpen<BattleShipModel>); }

const BattleShipModel* GetNextBattleShip() {
  return FirstShip(
      [](const BattleShipModel& ship) { return App::Get<ServerTimer>().GetRestTime(ship.ReleaseAt) > Span(0); });
}

const BattleShipMatchingModel* GetCurrentTerm(int battleShipId) {
  for (const BattleShipMatchingModel& term : BattleShipMatchingMap.Find(battleShipId)) {
    if (IsOpen(term)) return &term;
  }
  return nullptr;
}

std::vector<const BattleShipMatchingModel*> TermsLeft(int battleShipId) {
  std::vector<const BattleShipMatchingModel*> left;
  for (const BattleShipMatchingModel& term : BattleShipMatchingMap.Find(battleShipId)) {
    if (App::Get<ServerTimer>().IsValidityDateTime("", term.CloseAt)) left.push_back(&term);
  }
  std::ranges::sort(left, {}, &BattleShipMatchingModel::ReleaseAt);
  return left;
}

std::string NextTermText() {
  std::string next;
  for (const BattleShipMatchingModel& term : BattleShipMatchingMap) {
    const bool isAhead = App::Get<ServerTimer>().GetRestTime(term.ReleaseAt) > Span(0);
    if (isAhead && (next.empty() || term.ReleaseAt < next)) next = term.ReleaseAt;
  }
  return next.empty() ? "" : Format("次のタームは {0} から", ConvertToDayAndTime(next));
}

UserBattleShip GetUserBattleShip(int battleShipId) {
  const UserInfoModel& info = *App::Get<UserManager>().GetUser().Info;
  const UserBattleShip* record = FindBy(info.BattleShips, &UserBattleShip::BattleShipId, battleShipId);
  return record ? *record : UserBattleShip{.BattleShipId = battleShipId};
}

int LastBattleShipOver() {
  int last = 0;
  for (const UserBattleShip& record : App::Get<UserManager>().GetUser().Info->BattleShips) {
    const BattleShipModel* event = FindBy(BattleShipMasters, &BattleShipModel::BattleShipId, record.BattleShipId);
    if (!event || App::Get<ServerTimer>().GetElapsedTime(event->CloseAt) > 0)
      last = std::max(last, record.BattleShipId);
  }
  return last;
}

bool HasBattleShipReward(int place) {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  const int last = info && !info->BattleShips.empty() ? info->BattleShips.back().BattleShipId : 0;
  const auto rewards = BattleShipRankingRewardMap.OrFirst(last);
  return std::any_of(rewards.begin(), rewards.end(), [=](const BattleShipRankingRewardModel& reward) {
    return place >= reward.RankingFrom && place <= reward.RankingTo;
  });
}
