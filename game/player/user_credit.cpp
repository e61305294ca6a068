#include "game/player/user_credit.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/master/player_rows.h"
#include "game/master/reward_rows.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_manager.h"

namespace {

const ServerTimer& Timer() { return App::Get<ServerTimer>(); }
double SecondsUntil(const std::string& date) {
  return std::chrono::duration<double>(Timer().Parse(date) - Timer().GetServerTimeNow()).count();
}
// A date that is now has not passed yet.
bool HasPassed(const std::string& date) { return date.empty() || SecondsUntil(date) < 0; }

}  // namespace

int CreditRecoveryTime(int level, const UserLibraryModel& library) {
  const auto rank = std::ranges::find(UserRankMasters, level, &UserRankModel::UserRank);
  const int time = rank == UserRankMasters.end() ? 0 : rank->CreditAqcuireTime;
  const int less = CreditDecreaseRate(library);
  return less == 0 ? time : ToInt(std::floor(float(time) * float(100 - less) / 100.0f));
}

int GetCreditRecoveryTime() {
  return CreditRecoveryTime(App::Get<UserManager>().GetUser().Level(), App::Get<LibraryCollectionManager>().Library);
}

UserCredit UserCredit::Copy() const {
  UserCredit copy = *this;
  if (HasPassed(RecoveryDate)) copy.RecoveryDate.clear();
  if (HasPassed(ReleaseDate)) copy.ReleaseDate.clear();
  if (copy.ReleaseDate.empty()) copy.InUsed = 0;
  copy.InUsed = std::clamp(copy.InUsed, 0, 1);
  copy.Unused = copy.RecoveryDate.empty() ? Capacity - copy.InUsed : std::clamp(Unused, 0, Capacity - copy.InUsed);
  copy.Used = Capacity - copy.Unused - copy.InUsed;
  if (FinishDate.empty() || SubscriptionItemId == 0) copy.SubscriptionItemId = -1;
  return copy;
}

// RecoveryDate is the end of the recovery of all used credits, which come back one after another.
int UserCredit::RemainSec() const {
  if (RecoveryDate.empty() || Used == 0) return 0;
  return int(SecondsUntil(RecoveryDate) - double(GetCreditRecoveryTime()) * (Used - 1));
}
int UserCredit::ReleaseRemainSec() const {
  return ReleaseDate.empty() || InUsed == 0 ? 0 : int(SecondsUntil(ReleaseDate));
}
int UserCredit::FinishRemainSec() const {
  return FinishDate.empty() || SubscriptionItemId < 0 ? 0 : int(SecondsUntil(FinishDate));
}
// The credit in use recovers last.
int UserCredit::RemainSecToMax() const {
  UserCredit later = *this;
  if (InUsed > 0) later.OnEndCreditUse();
  return later.RecoveryDate.empty() ? 0 : std::max(0, int(SecondsUntil(later.RecoveryDate)));
}

// The credit recovers after all others, counted from its ReleaseDate, which may be long past.
void UserCredit::OnEndCreditUse() {
  if (InUsed <= 0) return;
  --InUsed;
  ++Used;
  DateTime from = ReleaseDate.empty() ? Timer().GetServerTimeNow() : Timer().Parse(ReleaseDate);
  if (!RecoveryDate.empty()) from = std::max(from, Timer().Parse(RecoveryDate));
  RecoveryDate = FormatDate(from + std::chrono::seconds(GetCreditRecoveryTime()), ServerDateFormat);
  ReleaseDate.clear();
}

void UserCredit::OnEndRecovered() {
  if (Used > 0) --Used, ++Unused;
  if (Unused + InUsed >= Capacity) RecoveryDate.clear();
}

void UserCredit::OnEndSubscription() { SubscriptionItemId = -1; }

bool UserCredit::IsOnSubscription() const { return SubscriptionItemId >= 1 && !HasPassed(FinishDate); }

// One ticket a day is allowed, counted from the start of the last one.
bool UserCredit::MayPlayFree() const {
  if (FinishDate.empty()) return true;
  const std::chrono::seconds lasts(ItemMap.OrFirst(ItemConst::PlaySubscription).Value);
  return PassedDays(FormatDate(Timer().Parse(FinishDate) - lasts, ServerDateFormat), 1);
}

bool UserCredit::IsRecovering() const { return Used >= 1 && !HasPassed(RecoveryDate); }
bool UserCredit::IsInUse() const { return InUsed >= 1 && !HasPassed(ReleaseDate); }
