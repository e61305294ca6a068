#include "game/master/picture_addresses.h"

#include "engine/base/format.h"
#include "game/core/collections.h"
#include "game/master/card_rows.h"
#include "game/master/player_rows.h"
#include "game/master/rarity.h"
#include "game/master/reward_rows.h"

namespace {

using CharacterEnums::Rarity;

// All rarities below SR share a picture. The part after the "@" only chooses the frame of a drawn picture.
std::string CardPicture(std::string_view form, int appearance, Rarity rarity) {
  if (rarity == Rarity::SR || rarity == Rarity::SRPlus) {
    return Format(form, appearance, rarity == Rarity::SR ? "sr" : "sr+");
  }
  const std::string plain = Format(form, appearance, "n");
  return rarity <= Rarity::N ? plain : Format("{0}@{1}", plain, FactsOf(rarity).Name);
}

std::string CustomizePicture(int id) {
  using MiscEnums::CustomizeType;
  const CustomizeItemModel* item = FindBy(CustomizeItemModels, &CustomizeItemModel::CustomizeItemId, id);
  if (!item) return "customize_1";
  // The part after the "@" only chooses the landscape of a drawn picture.
  if (item->CustomizeType == CustomizeType::Background) return "customize_3@" + item->AssetName;
  // Navigators and costumes share a picture.
  const bool isPerson = item->CustomizeType == CustomizeType::NaviChara;
  return Format("customize_{0}", int(isPerson ? CustomizeType::Costume : item->CustomizeType));
}

}  // namespace

std::string GetCharacterIconAddress(int appearance, Rarity rarity) {
  return CardPicture("{0}_Icon/icon_chara_{1}_{0}", appearance, rarity);
}
std::string GetCharacterCardAddress(int appearance, Rarity rarity) {
  return CardPicture("{0}_Card/card_{1}_{0}", appearance, rarity);
}
std::string GetCharacterCutInAddress(int appearance, Rarity rarity) {
  return CardPicture("{0}_CutIn/cut-in_{1}_{0}", appearance, rarity);
}
std::string RarityAddress(Rarity rarity) { return Format("card_batch_{0}", FactsOf(rarity).Word); }
std::string RarityBadgeAddress(Rarity rarity) { return Format("icon_chara_batch_{0}", FactsOf(rarity).Word); }
std::string AttributeAddress(CharacterEnums::Attribute attribute) { return Format("attribute/{0}", int(attribute)); }

std::string ContentPicture(ContentType type, int id) {
  switch (type) {
    case ContentType::Card:
    case ContentType::Contentable: {
      const int cardId = type == ContentType::Card ? id : ContentableCardMap.OrFirst(id).CharacterCardId;
      const CharacterCardModel* card = CharacterCardMap.Find(cardId);
      return card ? GetCharacterIconAddress(card->CharacterAppearanceId, card->Rarity) : "icon/gacha";
    }
    case ContentType::Item: {
      const ItemModel* item = ItemMap.Find(id);
      return item && !item->ThumbnailAsset.empty() ? item->ThumbnailAsset : Format("thum_item_{0}", id);
    }
    case ContentType::Customized:
      return CustomizePicture(id);
    case ContentType::Achievement:
      return "icon/medal";
    case ContentType::LoginBonus:
      return "icon/calendar";
    case ContentType::Mission:
    case ContentType::LeagueMission:
      return "icon/mission";
    case ContentType::CardFrame:
      return "icon/gacha";
  }
  return "icon/gift";
}
