// How far the player has come with each login bonus, and what lies on its sheet.
#pragma once
#include "engine/base/signal.h"
#include "game/core/diff.h"
#include "game/core/feature_manager.h"
#include "game/player/contents.h"
#include "game/player/user_login_bonus_model.h"

class LoginBonusManager : public FeatureManager {
 public:
  using Bonuses = std::vector<std::shared_ptr<UserLoginBonusModel>>;

  LoadedList<UserLoginBonusModel> UserLoginBonuses;
  Signal<const std::shared_ptr<UserLoginBonusModel>&> OnAddNewUserLoginBonus;

  Bonuses GetBonuses() const;                                                 // as the screen lists them
  Bonuses GetReceiveEffectNotDisplayYetBonuses() const;                       // whose sheet is to be shown today
  void AddUserLoginBonus(const std::shared_ptr<UserLoginBonusModel>& bonus);  // one that was bought
  Task<bool> RequestSheetDisplayed(std::string id);  // it counts as shown at once, unless the server refuses

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override { UserLoginBonuses.reset(); }
};

// The days of its sheet; 0 for a bonus without rewards.
int MaxDayOf(int loginBonusId);
// The day on the sheet; after the last one it begins anew.
int SheetDayOf(int loginBonusId, int totalReceivedDay);
// What that day gives.
Contents LoginBonusContents(int loginBonusId, int totalReceivedDay);
