#include "game/icons/item_icon.h"

#include "game/core/display_texts.h"
#include "game/core/enum_texts.h"
#include "game/icons/item_popups.h"
#include "game/master/picture_addresses.h"
#include "game/master/player_rows.h"

namespace {

bool IsPrecious(const ContentContextModel& content) {
  if (content.ContentType == ContentType::Achievement) {
    const AchievementModel* title = AchievementMap.Find(content.ContentId);
    return title && !title->DecorateAsset.empty();
  }
  const MiscEnums::ItemType kind = DefineItemType(content.ContentId);
  return content.ContentType == ContentType::Item &&
         (kind == MiscEnums::ItemType::FreeGem || kind == MiscEnums::ItemType::PaidGem);
}

}  // namespace

void ItemIcon::Fill(const ContentContextModel& content, bool showsCount) {
  _content = content;
  frameImage.Load(IsPrecious(content) ? "ui/frame/gold" : "ui/frame");
  LoadIconImage(ContentPicture(content.ContentType, content.ContentId));
  SetNum(showsCount ? content.Amount : 0);
}

void ItemIcon::SetNum(std::int64_t count) {
  numText.Show(count > 0);
  numText.Set(ToItemDisplayString(count));
}

void ItemIcon::Click() {
  if (HasClick())
    IconBase::Click();
  else
    OnLongPress();
}

void ItemIcon::OnLongPress() {
  if (_explains && int(_content.ContentType) != 0) ShowContentDetail(_content);
}

void ItemIcon::Recycled() {
  _explains = true;
  IconBase::Recycled();
}
