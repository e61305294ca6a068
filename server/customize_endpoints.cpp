// The decoration of the home screen.
#include "game/core/collections.h"
#include "server/endpoints.h"

namespace {

// The item's row. Null when the player does not own it or it has another type.
const CustomizeItemModel* Owned(const Account& player, MiscEnums::CustomizeType type, int id) {
  const auto* row = FindBy(CustomizeItemModels, &CustomizeItemModel::CustomizeItemId, id);
  const bool isOwned = bool(FindBy(player.CustomizeItems, &UserCustomizeItem::CustomizeItemId, id));
  return isOwned && row && row->CustomizeType == type ? row : nullptr;
}

UserCustomizeModel Customize(Visit& visit) {
  using enum MiscEnums::CustomizeType;
  UserCustomizeModel choice;
  choice.Costume = visit.Int("costume");
  choice.Background = visit.Int("background");
  choice.BGM = visit.Int("bgm");
  const CustomizeItemModel* costume = Owned(visit.Player, Costume, choice.Costume);
  if (!costume || !Owned(visit.Player, Background, choice.Background) || !Owned(visit.Player, BGM, choice.BGM))
    return visit.Refuse<UserCustomizeModel>(Status::CustomizeItemNotFound);
  choice.NaviChara = costume->CostumeCharacter;
  visit.Player.Info.Customize = choice;
  return choice;
}

BaseDataModel ReadNewItems(Visit& visit) {
  const auto ids = visit.Ints("customizeItemIds");
  if (!ids) return visit.Refuse<BaseDataModel>(Status::InvalidParameter);
  for (const int id : *ids) {
    if (const auto item = FindBy(visit.Player.CustomizeItems, &UserCustomizeItem::CustomizeItemId, id))
      item->IsNew = false;
  }
  return {};
}

}  // namespace

void AddCustomizeEndpoints(Endpoints& endpoints) {
  endpoints["customize/update"] = Answers<Customize>();
  endpoints["customize/read"] = Answers<ReadNewItems>();
}
