#include "server/credits.h"

#include <algorithm>

#include "game/master/consts.h"
#include "game/master/reward_rows.h"
#include "server/clock.h"

namespace {

using std::chrono::seconds;

seconds RecoveryTimeOf(const Account& player) {
  return seconds(std::max(1, CreditRecoveryTime(player.Info.Level(), player.Library)));
}

// Updates the credits that are recovering. They return one after another, the last one at `end`.
void Queue(UserCredit& credit, int waiting, DateTime end, seconds time) {
  const auto rest = end - Now();
  const int left = rest <= rest.zero() ? 0 : int((rest + time - std::chrono::nanoseconds(1)) / time);
  credit.Used = std::min(waiting, left);
  credit.Unused = UserCredit::Capacity - credit.InUsed - credit.Used;
  credit.RecoveryDate = credit.Used > 0 ? FormatDate(end, ServerDateFormat) : "";
}

void Spend(Account& player, UserCredit credit, int count) {
  const seconds time = RecoveryTimeOf(player);
  const DateTime end = credit.Used > 0 ? App::Get<ServerTimer>().Parse(credit.RecoveryDate) : Now();
  Queue(credit, credit.Used + count, end + time * count, time);
  player.Info.UserCreditSet = credit;
}

}  // namespace

UserCredit CreditsNow(const Account& player) {
  const auto& timer = App::Get<ServerTimer>();
  UserCredit credit = player.Info.UserCreditSet.value_or(UserCredit());
  int waiting = credit.RecoveryDate.empty() ? 0 : UserCredit::Capacity - credit.Unused - credit.InUsed;
  DateTime end = waiting > 0 ? timer.Parse(credit.RecoveryDate) : DateTime();
  if (credit.InUsed > 0 && (credit.ReleaseDate.empty() || timer.Parse(credit.ReleaseDate) <= Now())) {
    end = std::max(end, credit.ReleaseDate.empty() ? Now() : timer.Parse(credit.ReleaseDate)) + RecoveryTimeOf(player);
    waiting += credit.InUsed;
    credit.InUsed = 0;
    credit.ReleaseDate.clear();
  }
  Queue(credit, waiting, end, RecoveryTimeOf(player));
  return credit;
}

void LimitCredits(Account& player) {
  if (!player.Info.UserCreditSet) return;
  UserCredit& credit = *player.Info.UserCreditSet;
  Limit(credit.RecoveryDate, RecoveryTimeOf(player) * (UserCredit::Capacity - credit.Unused - credit.InUsed));
  Limit(credit.ReleaseDate, seconds(CreditUseTime()));
  Limit(credit.FinishDate, seconds(ItemMap.OrFirst(ItemConst::PlaySubscription).Value));
}

bool StartQuestWithCredits(Account& player, int cost) {
  UserCredit credit = CreditsNow(player);
  if (credit.IsOnSubscription()) {
    player.Info.UserCreditSet = credit;  // stores that a used credit was released in the meantime
    return true;
  }
  const bool begins = credit.InUsed == 0;
  if (credit.Unused < cost + begins) return false;
  if (begins) {
    credit.InUsed = 1;
    credit.ReleaseDate = FormatDate(Now() + seconds(CreditUseTime()), ServerDateFormat);
  }
  Spend(player, credit, cost);
  return true;
}

bool SpendCredits(Account& player, int count) {
  const UserCredit credit = CreditsNow(player);
  if (credit.Unused < count) return false;
  Spend(player, credit, count);
  return true;
}

bool GiveBackCredits(Account& player, int count) {
  UserCredit credit = CreditsNow(player);
  if (count < 1 || credit.Used < count) return false;
  const seconds time = RecoveryTimeOf(player);
  Queue(credit, credit.Used - count, App::Get<ServerTimer>().Parse(credit.RecoveryDate) - time * count, time);
  player.Info.UserCreditSet = credit;
  return true;
}
