#include "game/player/customize_manager.h"

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/core/record_changes.h"
#include "game/core/upward.h"
#include "game/net/api_client.h"
#include "game/player/customize_errors.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"
#include "game/player/user_response.h"

using enum MiscEnums::CustomizeType;

namespace {

constexpr Call<UserCustomizeModel> CustomizeUpdate{"customize", "update", CustomizeErrors};
constexpr Call<BaseDataModel> CustomizeRead{"customize", "read", {}, 0, Caller::Game};

const UserCustomizeModel* Chosen() {
  const auto& info = App::Get<UserManager>().GetUser().Info;
  return info && info->Customize ? &*info->Customize : nullptr;
}

}  // namespace

const CustomizeItemModel* CustomizeManager::GetSettingItemBy(MiscEnums::CustomizeType type) const {
  const UserCustomizeModel* chosen = Chosen();
  if (!chosen) return nullptr;
  const int id = type == Costume ? chosen->Costume : type == Background ? chosen->Background : chosen->BGM;
  const CustomizeItemModel* item = FindBy(CustomizeItemModels, &CustomizeItemModel::CustomizeItemId, id);
  return item && item->CustomizeType == type ? item : nullptr;
}

int CustomizeManager::GetSettingNaviCharaId() const {
  const CustomizeItemModel* costume = GetSettingItemBy(Costume);
  return costume ? costume->CostumeCharacter : -1;
}

bool CustomizeManager::HasCustomizeItem(int itemId) const {
  return CustomizeItems && FindBy(*CustomizeItems, &UserCustomizeItem::CustomizeItemId, itemId);
}

std::vector<const CustomizeItemModel*> CustomizeManager::CostumesOf(int characterId) const {
  std::vector<const CustomizeItemModel*> costumes;
  for (const CustomizeItemModel& item : CustomizeItemModels) {
    if (item.CustomizeType == Costume && item.CostumeCharacter == characterId && HasCustomizeItem(item.CustomizeItemId))
      costumes.push_back(&item);
  }
  return costumes;
}

std::vector<int> CustomizeManager::NewItems(MiscEnums::CustomizeType type) const {
  const auto listOf = [navigator = GetSettingNaviCharaId()](const CustomizeItemModel& item) {
    return item.CustomizeType == Costume && item.CostumeCharacter != navigator ? NaviChara : item.CustomizeType;
  };
  std::vector<int> ids;
  if (!CustomizeItems) return ids;
  for (const auto& item : *CustomizeItems) {
    const auto* row = FindBy(CustomizeItemModels, &CustomizeItemModel::CustomizeItemId, item->CustomizeItemId);
    if (item->IsNew && row && listOf(*row) == type) ids.push_back(item->CustomizeItemId);
  }
  return ids;
}

Task<bool> CustomizeManager::RequestUpdateUserCustomize(MiscEnums::CustomizeType type, int id) {
  UserCustomizeModel choice = Chosen() ? *Chosen() : UserCustomizeModel();
  const auto costumes = CostumesOf(id);
  if (type == NaviChara && id != GetSettingNaviCharaId()) {
    choice.NaviChara = id;
    choice.Costume = costumes.empty() ? 0 : costumes.front()->CustomizeItemId;
  } else if (type != NaviChara) {
    (type == Costume ? choice.Costume : type == Background ? choice.Background : choice.BGM) = id;
  }
  if (!co_await Send(CustomizeUpdate, {{"naviChara", choice.NaviChara},
                                       {"costume", choice.Costume},
                                       {"background", choice.Background},
                                       {"bgm", choice.BGM}}))
    co_return false;
  UpdateUserData({.Info = UserInfoModel{.Customize = choice}});
  co_return true;
}

// The NEW marks go at once, also when the call fails.
Task<> CustomizeManager::RequestReadNewItems(std::vector<int> itemIds) {
  for (const int id : itemIds) {
    if (const auto item = FindBy(*CustomizeItems, &UserCustomizeItem::CustomizeItemId, id)) item->IsNew = false;
  }
  RecordChanged();
  co_await Send(CustomizeRead, {{"customizeItemIds", "[" + Join(itemIds, ",") + "]"}});
}

Task<> CustomizeManager::LoadUserData(Caller by) {
  co_await SendNeeded(Call<UserResponse>{"customize", "getUserData", {}, 0, by});
}

void CustomizeManager::Merge(const UserResponse& news) {
  if (news.CustomizeItems) ::Merge(CustomizeItems, *news.CustomizeItems, &UserCustomizeItem::CustomizeItemId);
}
