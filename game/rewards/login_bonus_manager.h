// The player's login bonuses and the rewards on their sheets.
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

  Bonuses GetBonuses() const;                                                 // in the order of the screen
  Bonuses GetReceiveEffectNotDisplayYetBonuses() const;                       // those whose sheet was not shown today
  void AddUserLoginBonus(const std::shared_ptr<UserLoginBonusModel>& bonus);  // after a purchase
  Task<bool> RequestSheetDisplayed(std::string id);  // marks it as shown at once; undone if the call fails

  Task<> LoadUserData(Caller by) override;
  void Merge(const UserResponse& news) override;
  void Reset() override { UserLoginBonuses.reset(); }
};

// The number of days with rewards.
int MaxDayOf(int loginBonusId);
// The day on the sheet, which starts again after its last day.
int SheetDayOf(int loginBonusId, int totalReceivedDay);
// The rewards of that day.
Contents LoginBonusContents(int loginBonusId, int totalReceivedDay);
