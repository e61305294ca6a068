// The framed picture of an item, a title or anything else that is no card, with how many there are. Tapped or held, it
// tells what it is.
#pragma once
#include "game/gui/icon_base.h"
#include "game/player/contents.h"

class ItemIcon : public IconBase {
  OPTIONAL_PARTS(Text, numText)
  OPTIONAL_PARTS(Image, frameImage, isNewImage)
  OPTIONAL_PARTS(Node, blank)

 public:
  void Clear();  // an empty place; today's screens leave such places out
  void Fill(const ContentContextModel& content, bool showsCount = false);
  void SetNum(std::int64_t count);  // none is shown below 1
  void IsNew(bool on) { isNewImage.Show(on); }
  void ExplainsItself(bool on) { _explains = on; }

 protected:
  void Click() override;
  void OnLongPress() override;
  void Recycled() override;

 private:
  ContentContextModel _content;
  bool _explains = true;
};

// The same on a shelf, without a frame.
class WarePicture : public ItemIcon {};
