#include "game/rewards/login_bonus_manager.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/master/reward_rows.h"
#include "game/net/api_client.h"
#include "game/player/user_response.h"

namespace {

constexpr ErrorRow LoginBonusErrors[] = {
    {Status::LoginBonusNotFoundUserBonus, "ログインボーナスエラー",
     "お客様の情報が見つかりません。\n運営までお問い合わせください。"},
};

constexpr Call<BaseDataModel> SheetDisplayed{"loginBonus", "sheet/displayed", LoginBonusErrors};

// The order in the list: paid ones first, the everyday one last.
int PlaceOf(const UserLoginBonusModel& bonus) {
  using enum LoginBonusModel::BonusTypes;
  constexpr LoginBonusModel::BonusTypes order[] = {Premium, Comeback, Beginner, Event, Normal};
  const LoginBonusModel* row = LoginBonusMap.Find(bonus.LoginBonusId);
  return int((row ? std::ranges::find(order, row->LoginBonusType) : std::end(order)) - order);
}

}  // namespace

// The game starts without them after a failure.
Task<> LoginBonusManager::LoadUserData(Caller by) {
  co_await Send(Call<UserResponse>{"loginBonus", "list", {}, Quiet, by});
}

// Replaces the bonuses by those of the answer, and raises OnAddNewUserLoginBonus for new ones.
void LoginBonusManager::Merge(const UserResponse& answer) {
  if (!answer.LoginBonuses) return;
  const Diff<UserLoginBonusModel>& news = *answer.LoginBonuses;
  const Bonuses before = UserLoginBonuses.value_or(Bonuses());
  UserLoginBonuses = before.empty() ? news.Updated.value_or(Bonuses()) : before;
  ::Merge(UserLoginBonuses, news, &UserLoginBonusModel::LoginBonusId);
  for (const auto& bonus : Bonuses(*UserLoginBonuses)) {
    const bool isKnown = FindBy(before, &UserLoginBonusModel::LoginBonusId, bonus->LoginBonusId) != nullptr;
    if (!isKnown) OnAddNewUserLoginBonus.Raise(bonus);
  }
}

LoginBonusManager::Bonuses LoginBonusManager::GetBonuses() const {
  Bonuses bonuses = UserLoginBonuses.value_or(Bonuses());
  std::ranges::stable_sort(bonuses, {},
                           [](const auto& bonus) { return std::pair(PlaceOf(*bonus), -bonus->LoginBonusId); });
  return bonuses;
}

LoginBonusManager::Bonuses LoginBonusManager::GetReceiveEffectNotDisplayYetBonuses() const {
  Bonuses bonuses = UserLoginBonuses.value_or(Bonuses());
  std::erase_if(bonuses,
                [](const auto& bonus) { return bonus->DisplayedSheetAtToday || MaxDayOf(bonus->LoginBonusId) == 0; });
  std::ranges::sort(bonuses, std::greater(), &UserLoginBonusModel::LoginBonusId);
  return bonuses;
}

void LoginBonusManager::AddUserLoginBonus(const std::shared_ptr<UserLoginBonusModel>& bonus) {
  if (!UserLoginBonuses) UserLoginBonuses.emplace();
  if (const auto held = FindBy(*UserLoginBonuses, &UserLoginBonusModel::LoginBonusId, bonus->LoginBonusId)) {
    CopySent(*held, *bonus);
    return;
  }
  UserLoginBonuses->push_back(bonus);
  OnAddNewUserLoginBonus.Raise(bonus);
}

Task<bool> LoginBonusManager::RequestSheetDisplayed(std::string id) {
  const auto bonus = FindBy(UserLoginBonuses.value_or(Bonuses()), &UserLoginBonusModel::Id, id);
  if (!bonus) co_return false;
  bonus->DisplayedSheetAtToday = true;
  const auto answer = co_await Send(SheetDisplayed, {{"userLoginBonusId", id}, {"loginBonusId", bonus->LoginBonusId}});
  bonus->DisplayedSheetAtToday = bool(answer);
  co_return bool(answer);
}

int MaxDayOf(int loginBonusId) {
  int last = 0;
  for (const LoginBonusIncentiveModel& row : LoginBonusIncentiveMap.Find(loginBonusId)) last = std::max(last, row.Day);
  return last;
}

int SheetDayOf(int loginBonusId, int totalReceivedDay) {
  const int days = MaxDayOf(loginBonusId);
  return days == 0 ? 0 : totalReceivedDay % days == 0 ? days : totalReceivedDay % days;
}

Contents LoginBonusContents(int loginBonusId, int totalReceivedDay) {
  Contents contents;
  for (const auto& row : LoginBonusIncentiveMap.Find(loginBonusId, SheetDayOf(loginBonusId, totalReceivedDay))) {
    contents.push_back(ContentOf(row));
  }
  return contents;
}
