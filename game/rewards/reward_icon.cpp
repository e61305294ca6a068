#include "game/rewards/reward_icon.h"

#include "game/core/display_texts.h"
#include "game/core/enum_texts.h"
#include "game/rewards/item_popups.h"

namespace {

bool IsGem(const ContentContextModel& content) {
  const MiscEnums::ItemType kind = DefineItemType(content.ContentId);
  return content.ContentType == ContentType::Item &&
         (kind == MiscEnums::ItemType::FreeGem || kind == MiscEnums::ItemType::PaidGem);
}

}  // namespace

void RewardIcon::Fill(const ContentContextModel& content, bool showsCount) {
  _content = content;
  const bool isCard = IsCard(content.ContentType);
  frame.Show(!isCard);
  frame.Load(IsGem(content) ? "ui/frame/gold" : "ui/frame");
  picture.Set("size", isCard ? "100% 100%" : "76% 76%");
  picture.Load(ContentPicture(content.ContentType, content.ContentId));
  count.Show(showsCount);
  count.Set(ToItemDisplayString(content.Amount));
}

void RewardIcon::Released(const Touch&, bool tapped) {
  if (tapped && int(_content.ContentType) != 0) ShowContentDetail(_content);
}
