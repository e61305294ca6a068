// The icon of an item, a title or another content that is no card, with its number. A tap opens its details.
#pragma once
#include "game/gui/icon_base.h"
#include "game/player/contents.h"

class ItemIcon : public IconBase {
  OPTIONAL_PARTS(Text, numText)
  OPTIONAL_PARTS(Image, frameImage)

 public:
  void Fill(const ContentContextModel& content, bool showsCount = false);
  void SetNum(std::int64_t count);  // hidden below 1
  void ExplainsItself(bool on) { _explains = on; }

 protected:
  void Click() override;
  void OnLongPress() override;
  void Recycled() override;

 private:
  ContentContextModel _content;
  bool _explains = true;
};

// The same without a frame, for shops.
class WarePicture : public ItemIcon {};
