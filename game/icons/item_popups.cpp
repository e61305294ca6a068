#include "game/icons/item_popups.h"

#include <algorithm>

#include "game/core/display_texts.h"
#include "game/player/item_manager.h"
#include "game/player/user_manager.h"

void ItemDetailSmallPopup::Fill(ContentContextModel content) {
  title.Set(DefineShortNameFrom(content.ContentType, content.ContentId));
  const std::string about = DefineDescriptionFrom(content.ContentType, content.ContentId);
  const bool saysMore = !about.empty() && !IsCard(content.ContentType);
  itemDescription.Set(saysMore ? about : DefineSecondLineFrom(content.ContentType, content.ContentId));
  // The icon shows the number of items, and the details of a card when it is held. The rest is in this popup.
  IsCard(content.ContentType) ? contentIcon.Fill(CardIn(content)) : contentIcon.Fill(content);
  contentIcon.ExplainsItself(IsCard(content.ContentType) || content.ContentType == ContentType::Item);
}

void ItemDetailPopup::Fill(int itemId) {
  ItemDetailSmallPopup::Fill({.ContentType = ContentType::Item, .ContentId = itemId});
  contentIcon.ExplainsItself(false);
  itemPossession.Set(ToCurrencyString(Owned(itemId)));
}

void ShowContentDetail(const ContentContextModel& content) {
  auto& popups = App::Get<PopupManager>();
  if (content.ContentType != ContentType::Item)
    popups.Run(popups.Open<ItemDetailSmallPopup>(content));
  else if (ItemMap.Find(content.ContentId))
    popups.Run(popups.Open<ItemDetailPopup>(content.ContentId));
}

void ItemListPopup::Created() {
  Options.KeepsDisplay = true;
  auto held = App::Get<UserManager>().GetUser().Items.value_or(ItemManager::Items());
  std::erase_if(held, [](const auto& item) { return item->Count < 1; });
  std::ranges::stable_sort(held, {}, [](const auto& item) { return item->ItemMaster().OrderNum; });
  message.Show(held.empty());
  list.Show(held, [](ItemCell& cell, const std::shared_ptr<UserItemModel>& item) {
    cell.icon.Fill({ContentType::Item, item->ItemId, item->Count}, true);
    cell.name.Set(item->ItemMaster().ItemName);
  });
}
