// What each day's first login gives.
#include <algorithm>

#include "game/core/display_texts.h"
#include "game/core/server_timer.h"
#include "game/rewards/login_bonus_manager.h"
#include "server/gifts.h"

namespace {

// The first login of a day gives that day's reward.
void Stamp(Account& player, UserLoginBonusModel& bonus, const LoginBonusModel& row) {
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

UserResponse ListLoginBonuses(Visit& visit) {
  Account& player = visit.Player;
  for (const LoginBonusModel& row : LoginBonusMap) {
    const bool isOwned = std::ranges::any_of(
        player.LoginBonuses, [&](const auto& bonus) { return bonus->LoginBonusId == row.LoginBonusId; });
    const bool isFree = row.LoginBonusType != LoginBonusModel::BonusTypes::Premium;
    if (IsLive(row) && (isOwned || isFree)) Stamp(player, *LoginBonusOf(player, row.LoginBonusId), row);
  }
  UserResponse answer;
  answer.LoginBonuses = Diff<UserLoginBonusModel>{.Updated = player.LoginBonuses};
  answer.UserNotice = NoticesOf(player);
  return answer;
}

BaseDataModel SheetDisplayed(Visit& visit) {
  for (const auto& bonus : visit.Player.LoginBonuses) {
    if (bonus->Id != visit.Text("userLoginBonusId")) continue;
    bonus->DisplayedSheetAtToday = true;
    return {};
  }
  return visit.Refuse<BaseDataModel>(Status::LoginBonusNotFoundUserBonus);
}

}  // namespace

void AddLoginBonusEndpoints(Endpoints& endpoints) {
  endpoints["loginBonus/list"] = Answers<ListLoginBonuses>();
  endpoints["loginBonus/sheet/displayed"] = Answers<SheetDisplayed>();
}
