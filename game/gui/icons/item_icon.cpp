#include "game/gui/icons/item_icon.h"

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"

void ItemIcon::SetItemImage() {
  _itemId = 0;
  LoadIconImage({});
  SetNum(0);
  blank.Show();
}

void ItemIcon::SetItemImage(int itemId, std::int64_t count, bool enableLongPress) {
  _itemId = itemId;
  blank.Hide();
  SetItemImage(Format("thum_item_{0:D4}", itemId), count, enableLongPress);
}

void ItemIcon::SetItemImage(std::string address, std::int64_t count, bool enableLongPress) {
  _enableLongPress = enableLongPress;
  LoadIconImage(std::move(address));
  SetNum(count);
}

void ItemIcon::SetNum(std::int64_t count) {
  numText.Show(count > 0);
  numText.Set(ToItemDisplayString(count));
}

void ItemIcon::OnLongPress() {
  const ::ItemModel* item = ItemModel();
  if (_enableLongPress && item) App::Get<PopupManager>().Run(Tell(item->ItemName, item->ItemText));
}
