#include "game/rewards/show/logbo_view.h"

#include <algorithm>
#include <cstdlib>

#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/scene_names.h"
#include "game/gui/screen_facts.h"
#include "game/shop/shop_manager.h"

namespace {

constexpr std::size_t TabsAboveHost = 3;  // with more tabs, they would cover the character's face

// The bonuses that the shop sells now, marked as not owned.
LoginBonusManager::Bonuses SoldBonuses(const LoginBonusManager::Bonuses& owned) {
  LoginBonusManager::Bonuses sold;
  const auto has = [](const LoginBonusManager::Bonuses& list, int id) {
    return FindBy(list, &UserLoginBonusModel::LoginBonusId, id) != nullptr;
  };
  const Buyer buyer = App::Get<ShopManager>().Buyer();
  for (const ShopModel& shop : ShopMap) {
    if (shop.DisplayType != ShopModel::DisplayTypes::LoginBonus || !IsReleased(shop, buyer)) continue;
    for (const ShopGroupModel& content : ShopGroupMap.Find(shop.ShopGroupId)) {
      const int id = content.ContentId;
      if (content.ContentType != ContentType::LoginBonus || has(owned, id) || has(sold, id)) continue;
      auto bonus = std::make_shared<UserLoginBonusModel>();
      bonus->LoginBonusId = id;
      bonus->DontHave = true;
      sold.push_back(bonus);
    }
  }
  return sold;
}

}  // namespace

Task<> LogboView::Initialize() {
  App::Get<LoginBonusManager>().OnAddNewUserLoginBonus.Listen(
      this, [this](const auto& bonus) { OnAddNewUserLoginBonus(bonus); });
  ShowBonuses();
  co_return;
}

// A new day brings a new stamp and perhaps another bonus.
void LogboView::ShowRecord() {
  if (_day.IsOver()) ShowBonuses();
}

void LogboView::ShowBonuses() {
  _loginBonuses = App::Get<LoginBonusManager>().GetBonuses();
  std::ranges::copy(SoldBonuses(_loginBonuses), std::back_inserter(_loginBonuses));
  message.Show(_loginBonuses.empty());
  sheetView.Show(!_loginBonuses.empty());
  const int before = std::exchange(_current, -1);
  DisplaySheet(before);
  if (_current < 0 && !_loginBonuses.empty()) DisplaySheet(_loginBonuses.front()->LoginBonusId);
}

void LogboView::ShowTabs() {
  tabs.Show(_loginBonuses,
            [this](LoginBonusTabCell& cell, const std::shared_ptr<UserLoginBonusModel>& bonus) {
              const LoginBonusModel& row = LoginBonusMap.OrFirst(bonus->LoginBonusId);
              const std::string& end = bonus->LastReceivableDate.empty() ? row.CloseAt : bonus->LastReceivableDate;
              cell.button.SetText(row.LoginBonusName);
              cell.button.Style(bonus->LoginBonusId == _current ? "selected" : "secondary");
              cell.button.OnClick([this, id = bonus->LoginBonusId] { DisplaySheet(id); });
              cell.remainTimeText.Set(end.empty() ? "" : ConvertToDisplayDateTime(end) + "まで");
              cell.lockRoot.Show(bonus->DontHave);
            },
            {.From = Reader::Keep});
}

void LogboView::DisplaySheet(int loginBonusId) {
  const auto bonus = FindBy(_loginBonuses, &UserLoginBonusModel::LoginBonusId, loginBonusId);
  if (loginBonusId == _current || !bonus) return;
  _current = loginBonusId;
  const LoginBonusModel& row = LoginBonusMap.OrFirst(loginBonusId);
  backgroundImage.Load(row.BgAsset.empty() ? "scene/dawn/town/3" : row.BgAsset);
  character.Show(!row.CharacterAsset.empty() && _loginBonuses.size() <= TabsAboveHost);
  character.Load(std::atoi(row.CharacterAsset.c_str()));
  character.Play("wait");
  sheetView.Fill(*bonus);
  ShowTabs();
}

// Unlocks a bonus that was bought.
void LogboView::OnAddNewUserLoginBonus(const std::shared_ptr<UserLoginBonusModel>& bonus) {
  const auto same = std::ranges::find(_loginBonuses, bonus->LoginBonusId, &UserLoginBonusModel::LoginBonusId);
  if (same == _loginBonuses.end()) return;
  *same = bonus;
  if (bonus->LoginBonusId == _current) sheetView.Fill(*bonus);
  ShowTabs();
}

extern constexpr ScreenFacts LogboScreen{
    .Name = SceneNames::Logbo, .Make = &MakeScreen<LogboView>, .Title = "ログインボーナス"};
