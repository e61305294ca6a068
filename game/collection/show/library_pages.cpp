#include "game/collection/show/library_pages.h"

#include <algorithm>
#include <map>

#include "game/character/show/share_or_capture.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/gui/dialogs.h"
#include "game/master/card_rows.h"
#include "game/master/picture_addresses.h"
#include "game/master/queries.h"
#include "game/master/quest_rows.h"
#include "game/master/reward_rows.h"
#include "game/net/user_notices.h"

namespace {

const UserLibraryModel& Library() { return App::Get<LibraryCollectionManager>().Library; }

// The player's entries by id.
template <class Entry>
std::map<int, const Entry*> ById(const std::vector<Entry>& entries, int Entry::* id) {
  std::map<int, const Entry*> found;
  for (const Entry& entry : entries) found.emplace(entry.*id, &entry);
  return found;
}

std::string DateOf(const std::string& date) { return ConvertToDisplayDateTime(date).substr(0, 10); }

}  // namespace

void LibraryProgress::Fill(std::size_t have, std::size_t all) {
  count.Set(std::to_string(have));
  total.Set(Format("/ {0}", all));
  share.SetValue(float(have), float(std::max<std::size_t>(all, 1)));
}

// ---- cards

void LibCharacter::Initialize() {
  const auto& own = Library().LibraryCharacters;
  progress.Fill(own.size(), FetchValidMdCharacterCards().size());
  filterSort.Initialize(FilterType::CharacterCard, [this](const FilterSortContext& context) { ShowCards(context); });
}

void LibCharacter::ShowCards(const FilterSortContext& context) {
  struct Cell {
    const CharacterCardModel* Master;
    bool IsOwned, IsNew;
  };
  const auto own = ById(Library().LibraryCharacters, &UserLibraryCharacter::CharacterCardId);
  std::vector<Cell> cells;
  for (const CharacterCardModel* card : FilterAndSortBy(FetchValidMdCharacterCards(), context)) {
    const auto entry = own.find(card->CharacterCardId);
    cells.push_back({card, entry != own.end(), entry != own.end() && entry->second->IsNew});
  }
  warning.Show(cells.empty());
  const auto first = std::ranges::find_if(cells, &Cell::IsOwned);
  if (_chosen == 0 && !cells.empty()) OnClickThumbnail((first == cells.end() ? cells.begin() : first)->Master);
  list.Show(cells, [this](MaskedCharacterCard& cell, const Cell& card) {
    cell.SetCharacter(*card.Master, card.IsNew, !card.IsOwned);
    cell.SetFocus(card.Master->CharacterCardId == _chosen);
    cell.OnClick([this, master = card.Master] {
      OnClickThumbnail(master);
      list.Refill();
    });
    cell.Held = [id = card.Master->CharacterCardId] { App::Get<PopupManager>().Run(ShowToShare(id)); };
  });
}

void LibCharacter::OnClickThumbnail(const CharacterCardModel* card) {
  _chosen = card->CharacterCardId;
  const auto* own = FindBy(Library().LibraryCharacters, &UserLibraryCharacter::CharacterCardId, _chosen);
  const auto& look = CharacterSeriesAppearanceMap.OrFirst(card->CharacterAppearanceId);
  characterDetail.SetCharacter(*card, own && own->IsNew, !own);
  comment.Set(own ? Format("「{0}」", SentenceByLine(CommentOf(look, card->Rarity)))
                  : "まだ会ったことのないカードです");
  advice.Set(own ? "持っているカードは長押しでシェア" : "ガチャ、クエスト、交換所で出会えます");
}

// ---- scenes

void SecretCard::SetSecretCharacter(const SecretCardModel& card, const UserLibrarySecretCard* own) {
  LoadIconImage(own ? card.IllustratorAsset : "album/unknown/scene");
  title.Set(own ? card.Name : "????");
  frame.Load(RarityAddress(RarityOf(card)));
  newBadge.Show(own && own->IsNew);
}

void LibSecretCharacter::Initialize() {
  const auto& own = Library().LibrarySecretCards;
  progress.Fill(own.size(), CountRows(SecretCardMap));
  advice.Show(own.empty());
  for (Node* part : std::initializer_list<Node*>{&filterSort, &list, &backgroundTransform}) part->Show(!own.empty());
  filterSort.Initialize(FilterType::SecretCard, [this](const FilterSortContext& context) { ShowCards(context); });
}

void LibSecretCharacter::ShowCards(const FilterSortContext& context) {
  std::set<int> owned;
  for (const auto& entry : Library().LibrarySecretCards) owned.insert(entry.SecretCardId);
  std::vector<const SecretCardModel*> all;
  for (const SecretCardModel& card : SecretCardMap) all.push_back(&card);
  const auto cards = FilterAndSortBy(all, owned, context);
  warning.Show(owned.empty() || cards.empty());
  warning.Set(owned.empty() ? "所持しているシーンカードはありません" : "対象カードがありません。");
  if (!cards.empty()) OnClickThumbnail(cards.front());
  list.Show(cards, [this](SecretCard& cell, const SecretCardModel* card) {
    const auto* own = FindBy(Library().LibrarySecretCards, &UserLibrarySecretCard::SecretCardId, card->SecretCardId);
    cell.SetSecretCharacter(*card, own);
    cell.SetFocus(card->SecretCardId == _chosen);
    cell.OnClick([this, card] {
      OnClickThumbnail(card);
      list.Refill();
    });
    cell.Held = [card] { App::Get<PopupManager>().Run(ShowSceneToShare(card->SecretCardId)); };
  });
}

void LibSecretCharacter::OnClickThumbnail(const SecretCardModel* card) {
  _chosen = card->SecretCardId;
  const auto* own = FindBy(Library().LibrarySecretCards, &UserLibrarySecretCard::SecretCardId, _chosen);
  secretCharacterDetail.SetSecretCharacter(*card, own);
  secretCharacterDetail.Held = nullptr;
  if (!own) secretCharacterDetail.Held = [id = _chosen] { App::Get<PopupManager>().Run(ShowSceneToShare(id)); };
  const QuestEpModel* episode = own ? QuestEpisodeMap.Find(own->QuestEpId) : nullptr;
  const QuestStoryModel* story = episode ? QuestStoryMap.Find(episode->QuestStoryId) : nullptr;
  whenValue.Set(own ? DateOf(own->RegisterDate) : "????");
  whereValue.Set(story ? story->StoryName : "????");
  passiveValue.Set(own ? GetPassiveDescription(*card) : "????");
  descriptionValue.Set(own ? card->Description : "????");
}

// ---- items

void LibItem::Initialize() {
  const auto& items = Library().LibraryItems;
  count.Set(std::to_string(items.size()));
  warning.Show(items.empty());
  detail.Show(!items.empty());
  if (!items.empty()) OnClickThumbnail(items.front());
  list.Show(items, [this](FocusItemIcon& cell, const UserLibraryItem& item) {
    cell.Fill({ContentType::Item, item.ItemId, item.Count}, true);
    cell.SetFocus(item.ItemId == _chosen);
    cell.OnClick([this, item] {
      OnClickThumbnail(item);
      list.Refill();
    });
  });
}

void LibItem::OnClickThumbnail(const UserLibraryItem& item) {
  _chosen = item.ItemId;
  const ItemModel& row = ItemMap.OrFirst(item.ItemId);
  itemIcon.Fill({ContentType::Item, item.ItemId, item.Count});
  title.Set(row.ItemName);
  possessionValue.Set(ToCurrencyString(item.Count));
  untilValue.Set(row.CloseAt.empty() ? "特になし" : DateOf(row.CloseAt));
  description.Set(DefineDescriptionFrom(ContentType::Item, item.ItemId));
}

// ---- what the collection brings

void LibraryBonusRow::Fill(LibraryEnums::BonusType type, const UserLibraryModel& library) {
  using LibraryEnums::Type;
  constexpr const char* titles[] = {"", "獲得マーカ量", "獲得プレイヤー経験値", "獲得修行経験値",
                                    "クレジット回復時間短縮"};
  struct Part {
    Type Kind;
    const char *Name, *Grows;
    std::size_t Have, All;
  };
  const Part parts[] = {{Type::Card, "カード", "(カード解放数{0}枚毎にアップ)", library.LibraryCharacters.size(),
                         FetchValidMdCharacterCards().size()},
                        {Type::SecretCard, "シーンカード", "(シーンカード解放数{0}枚毎にアップ)",
                         library.LibrarySecretCards.size(), CountRows(SecretCardMap)},
                        {Type::Achievement, "称号", "(称号所持数{0}個毎にアップ)", library.LibraryAchievements.size(),
                         CountRows(AchievementMap)},
                        {Type::TagSkill, "タッグスキル", "(タッグスキル発動数{0}個毎にアップ)",
                         library.LibraryTagSkills.size(), CountRows(TagMap)}};
  const LibraryModel* row = FindBy(LibraryMasters, &LibraryModel::LibraryBonusType, type);
  const Part* from = row ? FindBy(parts, &Part::Kind, row->LibraryType) : nullptr;
  bonusTitle.Set(titles[int(type)]);
  per.Set(from ? Format(from->Grows, row->CompCount) : "現在未定");
  part.Set(from ? from->Name : "");
  collected.Set(from ? Format("{0}/{1}", from->Have, from->All) : "");
  progress.SetValue(from ? float(from->Have) : 0, from ? float(std::max<std::size_t>(from->All, 1)) : 1);
  // The bonus for credits grows with each complete set, the others in steps.
  const bool isTime = type == LibraryEnums::BonusType::CreditRecoveryTimeShorten;
  const int value = isTime ? CreditDecreaseRate(library) * 100 : DefineLibraryBonusValueBy(library, type);
  bonus.Set("color", value == 0 ? "#7a6d86" : "#d8432f");
  bonus.Set(value == 0 ? "未発動" : Format("{0:0.00}%UP", float(value) / 100));
  const auto notices = library.UserNotice ? library.UserNotice->LibraryBonusNotices : std::nullopt;
  isNew.Show(from && notices && FindBy(*notices, &LibraryBonusNoticeModel::LibraryType, from->Kind));
}

void LibBonus::Initialize() {
  for (int type = 1; LibraryBonusRow & row : rows) row.Fill(LibraryEnums::BonusType(type++), Library());
}
