#include "game/player/contents.h"

#include <algorithm>

#include "engine/base/format.h"
#include "engine/base/log.h"
#include "game/card/user_character_model.h"
#include "game/core/collections.h"
#include "game/core/enum_texts.h"
#include "game/master/queries.h"
#include "game/master/rarity.h"
#include "game/master/reward_rows.h"
#include "game/player/customize_manager.h"
#include "game/player/item_manager.h"
#include "game/player/library_collection_manager.h"
#include "game/player/user_info_model.h"
#include "game/player/user_manager.h"

namespace {

// "(SR)アカリ「灯りの巫女」"
std::string CardText(int cardId) {
  const CharacterCardModel* card = CharacterCardMap.Find(cardId);
  const auto* look = card ? CharacterSeriesAppearanceMap.Find(card->CharacterAppearanceId) : nullptr;
  return look ? Format("({0}){1}「{2}」", FactsOf(card->Rarity).Name, look->CardName, look->NickName) : "Unknown";
}

const CharacterSeriesAppearanceModel* LookIn(ContentType type, int id) {
  const CharacterCardModel* card = CardOf(type, id);
  return card ? CharacterSeriesAppearanceMap.Find(card->CharacterAppearanceId) : nullptr;
}

std::optional<std::string> ContentableText(int id) {
  if (ContentableCardMap.empty()) return std::nullopt;
  return CardText(ContentableCardMap.OrFirst(id).CharacterCardId);
}

const CustomizeItemModel* CustomizeItemOf(int id) {
  return FindBy(CustomizeItemModels, &CustomizeItemModel::CustomizeItemId, id);
}

template <const auto& Map, auto Name>
std::optional<std::string> NameIn(int id) {
  const auto* row = Map.Find(id);
  return row ? std::optional(row->*Name) : std::nullopt;
}

struct Kind {
  ContentType Type;
  std::optional<std::string> (*Name)(int id);
  const char* Otherwise;  // its name when there is no such row
  const char* Table;      // that lacks the row, for the log; null when that is normal
};
constexpr Kind Kinds[] = {
    {ContentType::Card, [](int id) { return std::optional(CardText(id)); }, "", nullptr},
    {ContentType::Contentable, ContentableText, "カード", nullptr},
    {ContentType::Achievement, NameIn<AchievementMap, &AchievementModel::AchievementName>, "称号", nullptr},
    {ContentType::Item, NameIn<ItemMap, &ItemModel::ItemName>, "アイテム", "m_item"},
    {ContentType::LoginBonus, NameIn<LoginBonusMap, &LoginBonusModel::LoginBonusName>, "ログインボーナス",
     "m_login_bonus"},
    {ContentType::Mission, NameIn<MissionGroupMap, &MissionGroupModel::MissionName>, "ミッション", "m_mission_group"},
    {ContentType::LeagueMission, NameIn<MissionGroupMap, &MissionGroupModel::MissionName>, "ミッション",
     "m_mission_group"},
    {ContentType::Customized,
     [](int id) {
       const CustomizeItemModel* item = CustomizeItemOf(id);
       return item ? std::optional(item->CustomizeName) : std::nullopt;
     },
     "カスタマイズ", "m_customize_item"},
};
const Kind* KindOf(ContentType type) { return FindBy(Kinds, &Kind::Type, type); }

void Miss(int id, const char* table) { Log::Error("contentId: {0} is not found in {1}.", id, table); }

}  // namespace

const CharacterCardModel* CardOf(ContentType type, int id) {
  if (!IsCard(type)) return nullptr;
  return CharacterCardMap.Find(type == ContentType::Contentable ? ContentableCardMap.OrFirst(id).CharacterCardId : id);
}

std::string DefineNameFrom(ContentType type, int id) {
  const Kind* kind = KindOf(type);
  if (!kind) return "不明";
  const auto name = kind->Name(id);
  if (!name && kind->Table) Miss(id, kind->Table);
  return name.value_or(kind->Otherwise);
}

std::string DefineShortNameFrom(ContentType type, int id) {
  const auto* look = LookIn(type, id);
  return look ? look->CardName : DefineNameFrom(type, id);
}

std::string DefineDescriptionFrom(ContentType type, int id) {
  if (type == ContentType::Contentable && ContentableCardMap.empty()) return "";
  if (IsCard(type)) return DefineNameFrom(type, id);
  if (type == ContentType::Achievement) {
    const AchievementModel* title = AchievementMap.Find(id);
    return title ? title->AchievementDescription : "";
  }
  if (type == ContentType::Item) {
    const ItemModel* item = ItemMap.Find(id);
    if (!item) Miss(id, "m_item");
    return item ? FormatDescription(*item) : "";
  }
  if (type != ContentType::Customized) return "";
  const auto released = GetReleasedCustomizeItems();
  const auto found = std::ranges::find(released, id, &CustomizeItemModel::CustomizeItemId);
  if (found == released.end()) {
    Miss(id, "m_customize_item");
    return "";
  }
  const bool isMusic = (*found)->CustomizeType == MiscEnums::CustomizeType::BGM;
  return isMusic ? "カスタマイズアイテム。BGMを変更することができます" : "";
}

std::string DefineSecondLineFrom(ContentType type, int id) {
  if (const auto* look = LookIn(type, id)) return look->NickName;
  if (type != ContentType::Customized) return DefineDescriptionFrom(type, id);
  constexpr const char* kinds[] = {"", "ナビキャラ", "衣装", "背景", "音楽"};
  const CustomizeItemModel* item = CustomizeItemOf(id);
  if (item && item->CustomizeType == MiscEnums::CustomizeType::Costume)
    return Format("{0}の衣装", CharacterMap.OrFirst(item->CostumeCharacter).CharacterName);
  return Format("ホームの{0}", item ? kinds[std::clamp(int(item->CustomizeType), 0, 4)] : "");
}

std::int64_t Owned(int itemId) {
  const UserModel& user = App::Get<UserManager>().GetUser();
  if (const auto held = InPurse(*user.Info, itemId)) return *held;
  return user.Items ? Sum(*user.Items, [&](const auto& item) { return item->ItemId == itemId ? item->Count : 0; }) : 0;
}

std::int64_t Owned(const ContentContextModel& content) {
  const int id = content.ContentId;
  const UserModel& user = App::Get<UserManager>().GetUser();
  const auto& library = App::Get<LibraryCollectionManager>().Library;
  switch (content.ContentType) {
    case ContentType::Item:
      return Owned(id);
    case ContentType::Card:
    case ContentType::Contentable: {
      const CharacterCardModel* card = CardOf(content.ContentType, id);
      return card && user.Characters
                 ? std::ranges::count(*user.Characters, card->CharacterCardId, &UserCharacterModel::CharacterCardId)
                 : 0;
    }
    case ContentType::Achievement:
      return std::ranges::count(library.LibraryAchievements, id, &UserLibraryAchievement::AchievementId);
    case ContentType::Customized: {
      const auto& items = App::Get<CustomizeManager>().CustomizeItems;
      return items ? std::ranges::count(*items, id, &UserCustomizeItem::CustomizeItemId) : 0;
    }
    case ContentType::CardFrame:
      return user.Info && user.Info->LimitCount ? user.Info->LimitCount->Character : 0;
    case ContentType::LoginBonus:
    case ContentType::Mission:
    case ContentType::LeagueMission:
      break;
  }
  return 0;
}

bool IsPaidAtOnce(const ContentContextModel& content) {
  using enum MiscEnums::ItemType;
  const MiscEnums::ItemType kind = DefineItemType(content.ContentId);
  return content.ContentType == ContentType::Item && (kind == Gold || kind == FreeGem || kind == PaidGem);
}

Contents SumUp(const Contents& contents) {
  Contents sums;
  for (const ContentContextModel& content : contents) {
    const auto same = std::ranges::find_if(sums, [&](const auto& sum) {
      return sum.ContentType == content.ContentType && sum.ContentId == content.ContentId;
    });
    if (same == sums.end())
      sums.push_back(content);
    else
      same->Amount = ToInt(double(same->Amount) + content.Amount);
  }
  return sums;
}
