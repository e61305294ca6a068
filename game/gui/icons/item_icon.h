// The icon of an item, with how many there are. Held, it tells what the item is.
#pragma once
#include "game/gui/icons/icon_base.h"
#include "game/master/reward_rows.h"

class ItemIcon : public IconBase {
  OPTIONAL_PARTS(Text, numText)
  OPTIONAL_PARTS(Image, frameImage, isNewImage)
  OPTIONAL_PARTS(Node, blank)

 public:
  void SetItemImage();  // an empty place
  void SetItemImage(int itemId, std::int64_t count, bool enableLongPress = true);
  void SetItemImage(std::string address, std::int64_t count, bool enableLongPress);
  void SetNum(std::int64_t count);  // none is shown below 1
  void HideFrame(bool on = true) { frameImage.Show(!on); }
  void IsNew(bool on) { isNewImage.Show(on); }
  const ::ItemModel* ItemModel() const { return ItemMap.Find(_itemId); }  // or null

 protected:
  void OnLongPress() override;

 private:
  int _itemId = 0;
  bool _enableLongPress = true;
};
