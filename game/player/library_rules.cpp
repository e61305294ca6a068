#include "game/player/library_rules.h"

#include <algorithm>

#include "engine/base/format.h"
#include "game/card/card_kind.h"
#include "game/core/collections.h"
#include "game/master/card_rows.h"
#include "game/master/player_rows.h"
#include "game/net/user_notices.h"

using LibraryEnums::Type;

int DefineLibraryBonusValueBy(const UserLibraryModel& library, LibraryEnums::BonusType bonus) {
  const LibraryModel* row = FindBy(LibraryMasters, &LibraryModel::LibraryBonusType, bonus);
  const auto* own = row ? FindBy(library.LibraryBonuses, &UserLibraryBonus::LibraryType, row->LibraryType) : nullptr;
  return own ? own->BonusCount * row->Value * 10 : 0;
}

float BonusRate(const UserLibraryModel& library, LibraryEnums::BonusType bonus) {
  return 1 + float(DefineLibraryBonusValueBy(library, bonus)) / 10000;
}

// Each complete set of tag skills shortens the recovery time again.
int CreditDecreaseRate(const UserLibraryModel& library) {
  const auto count = std::ranges::count(library.LibraryBonuses, Type::TagSkill, &UserLibraryBonus::LibraryType);
  const LibraryModel* row = FindBy(LibraryMasters, &LibraryModel::LibraryType, Type::TagSkill);
  return row ? int(count) * row->Value : 0;
}

SecretBonus SecretBonusOf(const std::vector<UserLibrarySecretCard>& cards) {
  SecretBonus bonus;
  for (const UserLibrarySecretCard& card : cards) {
    if (const SecretCardModel* row = SecretCardMap.Find(card.SecretCardId))
      bonus = bonus + SecretBonus{std::max(row->HpPlus, 0), std::max(row->AtkPlus, 0), std::max(row->DefPlus, 0)};
  }
  return bonus;
}

CharacterEnums::Rarity RarityOf(const SecretCardModel& card) {
  using enum CharacterEnums::Rarity;
  constexpr CharacterEnums::Rarity rarities[] = {R, RPlus, SR, SRPlus};
  return card.SecretCardRarity < 2 || card.SecretCardRarity > 5 ? N : rarities[card.SecretCardRarity - 2];
}

std::string GetPassiveDescription(const SecretCardModel& card) {
  std::string text;
  for (const auto& [name, value] :
       {std::pair("体力", card.HpPlus), std::pair("攻撃力", card.AtkPlus), std::pair("守備力", card.DefPlus)}) {
    if (value > 0) text += Format("{0}{1}が+{2}上昇", text.empty() ? "" : "\n", name, value);
  }
  return text.empty() ? "特になし" : text;
}

std::set<int> DefineUserOwnedUniqueSeriesIds(const UserLibraryModel& library) {
  std::set<int> ids;
  for (const UserLibraryCharacter& card : library.LibraryCharacters) {
    ids.insert(KindOf(card.CharacterCardId).Series->SeriesId);
  }
  return ids;
}

std::set<int> DefineUserOwnedUniqueTagSkillIds(const UserLibraryModel& library) {
  std::set<int> ids;
  for (const UserLibraryTagSkill& tag : library.LibraryTagSkills) ids.insert(tag.TagSkillId);
  return ids;
}

std::vector<int> UnreadIds(const UserLibraryModel& library, Type type) {
  if (!library.UserNotice || !library.UserNotice->LibraryNotices) return {};
  const auto* notice = FindBy(*library.UserNotice->LibraryNotices, &LibraryNoticeModel::LibraryType, type);
  return notice ? notice->GenericIds : std::vector<int>();
}

bool HasUnread(const UserLibraryModel& library, Type type) {
  if (type != Type::Bonus) return type != Type::Item && !UnreadIds(library, type).empty();
  return library.UserNotice && library.UserNotice->LibraryBonusNotices &&
         !library.UserNotice->LibraryBonusNotices->empty();
}
