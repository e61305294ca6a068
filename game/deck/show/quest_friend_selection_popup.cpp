#include "game/deck/show/quest_friend_selection_popup.h"

#include <algorithm>

#include "game/core/display_texts.h"
#include "game/core/preference.h"
#include "game/gui/popup_samples.h"
#include "game/player/user_manager.h"

namespace {

enum Sort { LastLoginAsc, LastLoginDesc, TotalPowerAsc, TotalPowerDesc };

const Preference<int>& Order() {
  static const Preference<int> order("QuestFriendList_sort", ForgetAtStart);
  return order;
}

int PowerOf(const QuestFriendModel& one) { return one.FavoriteCharacter->GetViewDeckTotalPower(); }

}  // namespace

void QuestFriendSelectionPopup::Fill(std::vector<QuestFriendModel> friends, CannotFight cannotFight) {
  _friends = std::move(friends);
  _cannotFight = std::move(cannotFight);
  message.Show(_friends.empty());
  displaySwitchButton.OnClick([this] {
    _showsValues = !_showsValues;
    displaySwitchButton.Style(_showsValues ? "selected" : "secondary");
    list.Refill();
  });
  sortButton.OnClick([this] { SetSort(Order().Get(LastLoginDesc) ^ 2); });
  orderButton.OnClick([this] { SetSort(Order().Get(LastLoginDesc) ^ 1); });
  SetSort(Order().Get(LastLoginDesc));
}

void QuestFriendSelectionPopup::SetSort(int sort) {
  Order().Set(sort);
  sortButton.SetText(sort == LastLoginAsc || sort == LastLoginDesc ? "ログイン時間" : "総合力");
  orderButton.SetText(sort == LastLoginAsc || sort == TotalPowerAsc ? "△" : "▽");
  auto sorted = _friends;
  std::ranges::stable_sort(sorted, [sort](const QuestFriendModel& a, const QuestFriendModel& b) {
    const bool falls = sort == LastLoginDesc || sort == TotalPowerDesc;
    const QuestFriendModel &first = falls ? b : a, &second = falls ? a : b;
    return sort == LastLoginAsc || sort == LastLoginDesc ? first.LastLoginDate < second.LastLoginDate
                                                         : PowerOf(first) < PowerOf(second);
  });
  list.Show(sorted, [this](QuestFriendItem& item, const QuestFriendModel& one) { ShowRow(item, one); });
}

void QuestFriendSelectionPopup::ShowRow(QuestFriendItem& item, const QuestFriendModel& one) {
  const UserCharacterModel& card = *one.FavoriteCharacter;
  item.icon.SetCharacter(one.FavoriteCharacter);
  item.playerName.Set(one.UserName);
  item.lastLogin.Set("最終ログイン " + ConvertToDisplayDateTime(one.LastLoginDate));
  item.nickName.Set(card.NickName());
  item.cardName.Set(card.Name());
  item.totalPower.Set(ToCurrencyString(PowerOf(one)));
  const CardStats stats = card.ViewDeckStats();
  item.hp.Set("+" + ToCurrencyString(stats.Hp));
  item.attack.Set("+" + ToCurrencyString(stats.Atk));
  item.defense.Set("+" + ToCurrencyString(stats.Def));
  item.mainInfo.Show(!_showsValues);
  item.valueInfo.Show(_showsValues);
  item.friendTab.Show(one.IsFriend);
  item.guestTab.Show(!one.IsFriend);
  item.mask.Show(_cannotFight(card));
  item.button.OnClick([this, one] { Reply(one); });
}

extern constexpr PopupSamples QuestFriendSelectionSamples = {
    {"QuestFriendSelectionPopup",
     [](PopupManager& by) {
       const auto& cards = *App::Get<UserManager>().GetUser().Characters;
       by.Run(by.Open<QuestFriendSelectionPopup>(
           std::vector<QuestFriendModel>{{"1", "花火屋の三代目", true, "20260401103000", cards[2]},
                                         {"2", "金魚すくい師", false, "20260331183000", cards[3]}},
           [](const UserCharacterModel&) { return false; }));
     },
     true}};
