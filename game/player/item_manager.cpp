#include "game/player/item_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/enum_texts.h"
#include "game/net/api_client.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"

namespace {

const ItemManager::Items& HeldItems() {
  static const ItemManager::Items none;
  const auto& items = App::Get<UserManager>().GetUser().Items;
  return items ? *items : none;
}

template <class Test>
ItemManager::Items Those(Test test) {
  ItemManager::Items found;
  std::ranges::copy_if(HeldItems(), std::back_inserter(found), [&](const auto& item) { return test(*item); });
  return found;
}

}  // namespace

ItemManager::Items ItemManager::GetQuestItems() const {
  return Those([](const UserItemModel& item) { return int(item.ItemMaster().BattleItemType) >= 1 && item.Count > 0; });
}

ItemManager::Items ItemManager::GetCreditItems() const {
  return Those([](const UserItemModel& item) {
    return DefineItemType(item.ItemMaster().ItemId) == MiscEnums::ItemType::Credit;
  });
}

std::shared_ptr<UserItemModel> ItemManager::GetItemBy(int itemId) const {
  return FindBy(HeldItems(), &UserItemModel::ItemId, itemId);
}

Task<> ItemManager::LoadUserData(Caller by) {
  co_await SendNeeded(Call<UserResponse>{"item", "getUserData", {}, 0, by});
}

// "(value)" stands for the per cent by which the item changes something: 1300 thousandths are 30.
std::string FormatDescription(const ItemModel& item) {
  return Replace(item.ItemText, "(value)", Format("{0:F2}", double(std::abs(item.Value - 1000) / 10)));
}

// What costs gems takes both kinds, those given for free first; some things cost paid ones.
std::optional<std::int64_t> InPurse(const UserInfoModel& info, int itemId) {
  if (itemId == ItemConst::MarkaId) return info.gold.value_or(0);
  if (itemId == ItemConst::FreeGemId) return info.TotalGem();
  if (itemId == ItemConst::PaidGemId) return info.PaidGem();
  if (itemId == ItemConst::FriendMedal) return info.Friend ? info.Friend->Coin.Amount : 0;
  return std::nullopt;
}
