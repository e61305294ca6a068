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

UserCustomizeModel Customize(CallContext& context) {
  using enum MiscEnums::CustomizeType;
  UserCustomizeModel choice;
  choice.Costume = context.Int("costume");
  choice.Background = context.Int("background");
  choice.BGM = context.Int("bgm");
  const CustomizeItemModel* costume = Owned(context.Player, Costume, choice.Costume);
  if (!costume || !Owned(context.Player, Background, choice.Background) || !Owned(context.Player, BGM, choice.BGM))
    return context.Refuse(Status::CustomizeItemNotFound);
  choice.NaviChara = costume->CostumeCharacter;
  context.Player.Info.Customize = choice;
  return choice;
}

BaseDataModel ReadNewItems(CallContext& context) {
  const auto ids = context.Ints("customizeItemIds");
  if (!ids) return context.Refuse(Status::InvalidParameter);
  for (const int id : *ids) {
    if (const auto item = FindBy(context.Player.CustomizeItems, &UserCustomizeItem::CustomizeItemId, id))
      item->IsNew = false;
  }
  return {};
}

}  // namespace

void AddCustomizeEndpoints(Endpoints& endpoints) {
  endpoints["customize/update"] = Answers<Customize>();
  endpoints["customize/read"] = Answers<ReadNewItems>();
}
