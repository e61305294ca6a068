// What each day's first login gives.
#include <algorithm>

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

// A pass that was bought ends the day after its last stamp; then the shop sells it again.
bool IsOver(const UserLoginBonusModel& bonus) {
  const auto& timer = App::Get<ServerTimer>();
  return LoginBonusMap.OrFirst(bonus.LoginBonusId).LoginBonusType == LoginBonusModel::BonusTypes::Premium &&
         bonus.TotalReceivedDay >= MaxDayOf(bonus.LoginBonusId) && !timer.IsToday(timer.Parse(bonus.LastReceivedDate));
}

UserResponse ListLoginBonuses(Visit& visit) {
  Account& player = visit.Player;
  std::erase_if(player.LoginBonuses, [](const auto& bonus) { return IsOver(*bonus); });
  for (const LoginBonusModel& row : LoginBonusMap) {
    const bool isOwned = std::ranges::any_of(
        player.LoginBonuses, [&](const auto& bonus) { return bonus->LoginBonusId == row.LoginBonusId; });
    const bool isFree = row.LoginBonusType != LoginBonusModel::BonusTypes::Premium;
    if (IsLive(row) && (isOwned || isFree)) StampLoginBonus(player, *LoginBonusOf(player, row.LoginBonusId));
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
