#pragma once

#include "engine/base/record.h"

// How far the player has come on the sheet of a login bonus.
struct UserLoginBonusModel {
  RECORD((std::string, Id, "_id"), (std::string, UserCd, "userCd"), (int, LoginBonusId, "login_bonus_id"),
         (bool, DisplayedSheetAtToday, "displayedSheetAtToday"), (int, TotalReceivedDay, "totalReceivedDay"),
         (std::string, LastReceivedDate, "lastReceivedDate"), (std::string, LastReceivableDate, "lastReceivableDate"),
         (std::string, UserPresentId, "userPresentId"))

  bool DontHave = false;  // shown although the player would have to buy it first
};
