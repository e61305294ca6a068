#include "game/social/customize_manager.h"

#include <algorithm>

#include "game/net/api_client.h"
#include "game/player/user_manager.h"

int CustomizeManager::GetSettingNaviCharaId() const {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->Customize ? info->Customize->NaviChara : -1;
}

const CustomizeItemModel* CustomizeManager::GetSettingItemBy(MiscEnums::CustomizeType type) const {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  if (!info || !info->Customize) return nullptr;
  const UserCustomizeModel& chosen = *info->Customize;
  using enum MiscEnums::CustomizeType;
  const int id = type == Costume ? chosen.Costume : type == Background ? chosen.Background : chosen.BGM;
  const auto found = std::ranges::find_if(CustomizeItemModels, [&](const CustomizeItemModel& item) {
    return item.CustomizeItemId == id && item.CustomizeType == type;
  });
  return found == CustomizeItemModels.end() ? nullptr : &*found;
}

Task<> CustomizeManager::LoadUserData() { co_await SendNeeded(Call<UserResponse>{"customize", "getUserData"}); }

void CustomizeManager::Merge(const UserResponse& news) {
  if (news.CustomizeItems) ::Merge(CustomizeItems, *news.CustomizeItems, &UserCustomizeItem::CustomizeItemId);
}
