// Login bonuses: a stamp for the first login of each day.
#include <algorithm>

#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/rewards/login_bonus_manager.h"
#include "server/gifts.h"

void StampLoginBonus(Account& player, UserLoginBonusModel& bonus) {
  const LoginBonusModel& row = LoginBonusMap.OrFirst(bonus.LoginBonusId);
  const auto& timer = App::Get<ServerTimer>();
  const bool isToday = !bonus.LastReceivedDate.empty() && timer.IsToday(timer.Parse(bonus.LastReceivedDate));
  const int days = MaxDayOf(row.LoginBonusId);
  if (isToday || days == 0 || (row.IsRepeat != 1 && bonus.TotalReceivedDay >= days)) return;
  ++bonus.TotalReceivedDay;
  bonus.DisplayedSheetAtToday = false;
  bonus.LastReceivedDate = ServerDate();
  const int day = SheetDayOf(row.LoginBonusId, bonus.TotalReceivedDay);
  for (const ContentContextModel& content : LoginBonusContents(row.LoginBonusId, day)) {
    bonus.UserPresentId = SendPresent(player, content, Format("{0} {1}日目", row.LoginBonusName, day))->Id;
  }
}

namespace {

using enum LoginBonusModel::BonusTypes;

constexpr int DaysAway = 7;  // a player who was away for so many days gets the comeback bonus

// When the season ends that is running now. Nothing when it is not running. Seasons repeat each year.
std::optional<DateTime> EndOfSeason(const LoginBonusModel& row) {
  const auto& timer = App::Get<ServerTimer>();
  const DateTime now = Now(), first = timer.Parse(row.ReleaseAt);
  const std::chrono::year_month_day today(DayOf(now)), begin(DayOf(first));
  DateTime from = std::chrono::local_days(today.year() / begin.month() / begin.day());
  if (from > now) from = std::chrono::local_days((today.year() - std::chrono::years(1)) / begin.month() / begin.day());
  const DateTime to = from + (timer.Parse(row.CloseAt) - first);
  return now <= to ? std::optional(to) : std::nullopt;
}

LoginBonusModel::BonusTypes TypeOf(const UserLoginBonusModel& bonus) {
  return LoginBonusMap.OrFirst(bonus.LoginBonusId).LoginBonusType;
}

// All stamps are received, and the last one not today.
bool IsFull(const UserLoginBonusModel& bonus) {
  const auto& timer = App::Get<ServerTimer>();
  return bonus.TotalReceivedDay >= MaxDayOf(bonus.LoginBonusId) && !timer.IsToday(timer.Parse(bonus.LastReceivedDate));
}

// Event sheets end with their season. Premium and comeback sheets end when they are full, and can start again.
bool IsOver(const UserLoginBonusModel& bonus) {
  const auto type = TypeOf(bonus);
  if (type == Event) return !IsWithinDuration("", bonus.LastReceivableDate);
  return (type == Premium || type == Comeback) && IsFull(bonus);
}

// A full beginner's sheet is hidden but stays in the record, so that it cannot start again.
bool IsSeen(const UserLoginBonusModel& bonus) { return TypeOf(bonus) != Beginner || !IsFull(bonus); }

// Whether the sheet starts today. `last` is the date of the player's last stamp. Events do not start on a player's
// first day.
bool Begins(const LoginBonusModel& row, const std::string& last) {
  const auto& timer = App::Get<ServerTimer>();
  if (row.LoginBonusType == Premium) return false;
  if (row.LoginBonusType == Comeback)
    return !last.empty() && DayNumber(Now()) - DayNumber(timer.Parse(last)) >= DaysAway;
  return row.LoginBonusType != Event || (!last.empty() && !timer.IsToday(timer.Parse(last)));
}

UserResponse ListLoginBonuses(CallContext& context) {
  Account& player = context.Player;
  const auto before = player.LoginBonuses;
  std::string last;
  for (const auto& bonus : before) last = std::max(last, bonus->LastReceivedDate);
  std::erase_if(player.LoginBonuses, [](const auto& bonus) { return IsOver(*bonus); });
  const auto isOwned = [&](int id) {
    return bool(FindBy(player.LoginBonuses, &UserLoginBonusModel::LoginBonusId, id));
  };
  for (const LoginBonusModel& row : LoginBonusMap) {
    const auto end = row.LoginBonusType == Event ? EndOfSeason(row) : std::nullopt;
    const bool isOut = row.LoginBonusType == Event ? end.has_value() : IsLive(row);
    if (!isOut || (!isOwned(row.LoginBonusId) && !Begins(row, last))) continue;
    const auto bonus = LoginBonusOf(player, row.LoginBonusId);
    if (end) bonus->LastReceivableDate = FormatDate(*end, ServerDateFormat);
    StampLoginBonus(player, *bonus);
  }
  UserResponse answer;
  auto& news = answer.LoginBonuses.emplace();
  news.Updated.emplace();
  for (const auto& bonus : player.LoginBonuses) {
    if (!IsSeen(*bonus)) continue;
    const bool isKnown = FindBy(before, &UserLoginBonusModel::LoginBonusId, bonus->LoginBonusId) != nullptr;
    (isKnown ? *news.Updated : news.Added).push_back(bonus);
  }
  for (const auto& bonus : before) {
    if (!isOwned(bonus->LoginBonusId) || !IsSeen(*bonus)) news.Deleted.push_back(bonus);
  }
  answer.UserNotice = NoticesOf(player);
  return answer;
}

BaseDataModel SheetDisplayed(CallContext& context) {
  const auto bonus = FindBy(context.Player.LoginBonuses, &UserLoginBonusModel::Id, context.Text("userLoginBonusId"));
  if (!bonus) return context.Refuse(Status::LoginBonusNotFoundUserBonus);
  bonus->DisplayedSheetAtToday = true;
  return {};
}

}  // namespace

void AddLoginBonusEndpoints(Endpoints& endpoints) {
  endpoints["loginBonus/list"] = Answers<ListLoginBonuses>();
  endpoints["loginBonus/sheet/displayed"] = Answers<SheetDisplayed>();
}
