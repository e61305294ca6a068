#include "game/gui/icons/achievement_icon.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/master/player_rows.h"

void AchievementIcon::SetItemImage(int masterId) {
  const AchievementModel* title = AchievementMap.Find(masterId);
  frame.Show(!title || !title->DecorateAsset.empty());
}

// Navigators and costumes share a picture.
void CustomizeIcon::SetItemImage(int masterId) {
  using MiscEnums::CustomizeType;
  const auto item = std::ranges::find(CustomizeItemModels, masterId, &CustomizeItemModel::CustomizeItemId);
  if (item == CustomizeItemModels.end()) return LoadIconImage({});
  const bool isPerson = item->CustomizeType == CustomizeType::NaviChara;
  LoadIconImage(Format("customize_{0}", int(isPerson ? CustomizeType::Costume : item->CustomizeType)));
}
