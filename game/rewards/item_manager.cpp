#include "game/rewards/item_manager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/enum_texts.h"
#include "game/player/user_manager.h"

namespace {

const ItemManager::Items& HeldItems() {
  static const ItemManager::Items none;
  const auto& items = App::Get<UserManager>().GetUser().Items;
  return items ? *items : none;
}

template <class Test>
ItemManager::Items Those(Test test) {
  ItemManager::Items found;
  std::ranges::copy_if(HeldItems(), std::back_inserter(found),
                       [&](const auto& item) { return item->ItemMaster && test(*item); });
  return found;
}

}  // namespace

ItemManager::Items ItemManager::GetQuestItems() const {
  return Those([](const UserItemModel& item) { return int(item.ItemMaster->BattleItemType) >= 1 && item.Count > 0; });
}

ItemManager::Items ItemManager::GetCreditItems() const {
  return Those(
      [](const UserItemModel& item) { return DefineItemType(item.ItemMaster->ItemId) == MiscEnums::ItemType::Credit; });
}

std::shared_ptr<UserItemModel> ItemManager::GetItemBy(int itemId) const {
  const auto found = std::ranges::find_if(HeldItems(), [&](const auto& item) { return item->ItemId == itemId; });
  return found == HeldItems().end() ? nullptr : *found;
}

int ItemManager::GetCount(int itemId) const {
  return Sum(HeldItems(), [&](const auto& item) { return item->ItemId == itemId ? item->Count : 0; });
}

std::int64_t FetchItemPossessionFrom(int itemId) {
  const UserInfoModel info = App::Get<UserManager>().GetUser().Info.value_or(UserInfoModel());
  if (itemId == ItemConst::MarkaId) return info.Gold();
  if (itemId == ItemConst::FreeGemId) return info.FreeGem();
  if (itemId == ItemConst::PaidGemId) return info.PaidGem();
  const auto item = App::Get<ItemManager>().GetItemBy(itemId);
  return item ? item->Count : 0;
}

// "(value)" stands for the per cent by which the item changes something: 1300 thousandths are 30.
std::string FormatDescription(const ItemModel& item) {
  constexpr std::string_view mark = "(value)";
  std::string text = item.ItemText;
  const std::string percentage = Format("{0:F2}", double(std::abs(item.Value - 1000) / 10));
  for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; at += percentage.size()) {
    text.replace(at, mark.size(), percentage);
  }
  return text;
}

std::string ThumbnailAddress(const ItemModel& item) {
  return item.ThumbnailAsset.empty() ? Format("thum_item_{0}", item.ItemId) : item.ThumbnailAsset;
}
