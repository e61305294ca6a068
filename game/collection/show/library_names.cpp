// The parts of the collection that are words: titles to wear, and what cards can do together.
#include <algorithm>

#include "game/card/target_groups.h"
#include "game/collection/show/character_icon_popup.h"
#include "game/collection/show/library_pages.h"
#include "game/core/collections.h"
#include "game/core/display_texts.h"
#include "game/core/parameter_utils.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/master/rarity.h"
#include "game/player/user_manager.h"

namespace {

const UserLibraryModel& Library() { return App::Get<LibraryCollectionManager>().Library; }

int CurrentTitle() { return App::Get<UserManager>().GetUser().AchievementId(); }

template <class Row>
std::vector<const Row*> RowsOf(const auto& table) {
  std::vector<const Row*> rows;
  for (const Row& row : table) rows.push_back(&row);
  return rows;
}

// The condition under which a tag skill works, as text.
std::string GetTriggerCondition(const TagModel& tag) {
  using enum IngameEnums::IngameStatusCondition;
  if (tag.IsTriggeredOutgame != 0) {
    const std::string text = "デッキ編成時に発動";
    if (tag.IsTriggeredOutgame != 1) return text;
    return text + Format("\n※同じタッグスキルを持つキャラを最低{0}人編成", tag.TriggerTargetNum);
  }
  const std::string text = "バトル開始時に発動";
  const float share = PerThousandToPercentage(tag.TriggerIngameConditionScaleFactor);
  if (tag.TriggerIngameCondition == HpUpper) return text + Format("\n※自身が体力が{0}以上の場合", share);
  if (tag.TriggerIngameCondition == HpUnder) return text + Format("\n※自身が体力が{0}以下の場合", share);
  if (tag.TriggerIngameCondition == Poison) return text + "\n※自身が毒状態にある場合";
  if (tag.TriggerIngameCondition != Dead || tag.TriggerIngameConditionsCharacter <= 0) return text;
  std::vector<std::string> partners;
  for (const CharacterCardModel* card : DefineTargetGroupContextsBy(tag.TriggerIngameConditionsCharacter).Cards) {
    const auto& look = CharacterSeriesAppearanceMap.OrFirst(card->CharacterAppearanceId);
    partners.push_back(Format("({0}) {1}", FactsOf(card->Rarity).Name, look.CardName));
  }
  return text + "バトル出撃時に" + Join(partners, ", ") + "が倒れた場合";
}

}  // namespace

void Achievement::SetAchievement(const std::string& name, bool isNew) {
  Set("face", name.empty() ? "album/title/unknown" : "album/title");
  achievementName.Set(name.empty() ? "????" : name);
  achievementName.Set("color", name.empty() ? "#cfdcff" : "#2a2450");
  newComponent.Show(isNew);
  focus.Hide();
  selected.Hide();
}

// ---- titles

void LibAchievement::Initialize() {
  const auto& own = Library().LibraryAchievements;
  progress.Fill(own.size(), CountRows(AchievementMap));
  const AchievementModel* worn = AchievementMap.Find(CurrentTitle());
  current.SetAchievement(worn ? worn->AchievementName : "", false);
  achievementBeforeDescription.Set(worn ? worn->AchievementDescription : "");
  changeButton.OnClick([this] { return OnChangeAchievement(); });
  if (worn) OnClickThumbnail(worn);
  auto titles = RowsOf<AchievementModel>(AchievementMap);
  std::ranges::stable_sort(titles, {}, &AchievementModel::OrderNum);
  list.Show(titles,
            [this](Achievement& cell, const AchievementModel* title) {
              const int id = title->AchievementId;
              const auto* entry = FindBy(Library().LibraryAchievements, &UserLibraryAchievement::AchievementId, id);
              cell.SetAchievement(entry ? title->AchievementName : "", entry && entry->IsNew);
              cell.SetSelected(id == CurrentTitle());
              cell.SetFocus(id == _chosen);
              cell.OnClick([this, title] {
                OnClickThumbnail(title);
                list.Refill();
              });
            },
            {.From = list.Count() > 0 ? Reader::Keep : Reader::Top});
}

void LibAchievement::OnClickThumbnail(const AchievementModel* title) {
  _chosen = title->AchievementId;
  const auto* own = FindBy(Library().LibraryAchievements, &UserLibraryAchievement::AchievementId, _chosen);
  const bool isWorn = _chosen == CurrentTitle();
  after.SetAchievement(own ? title->AchievementName : "", false);
  achievementDescription.Set(title->AchievementDescription);
  registerDate.Set(own ? ConvertToDisplayDateTime(own->RegisterDate).substr(0, 10) : "");
  maskText.Set(!own ? "未取得" : "同称号");
  maskText.Show(!own || isWorn);
  changeButton.Show(own && !isWorn);
}

Task<> LibAchievement::OnChangeAchievement() {
  if (!co_await Ask("称号変更確認", "選択した称号へ変更します。", "確認")) co_return;
  const bool isChanged = co_await Busy(App::Get<LibraryCollectionManager>().UpdateAchievementId(_chosen));
  Initialize();
  if (isChanged) co_await Tell("称号変更完了", "称号の変更を完了しました", "OK");
}

// ---- tag skills

void LibTagSkill::Initialize() {
  const auto& own = Library().LibraryTagSkills;
  progress.Fill(own.size(), CountRows(TagMap));
  const auto tags = RowsOf<TagModel>(TagMap);
  if (!tags.empty()) OnClickThumbnail(tags.front());
  cardsButton.OnClick([this] { return Open<CharacterIconPopup>(FindCharacterCardModelsFrom(_chosen)); });
  list.Show(tags, [this](Achievement& cell, const TagModel* tag) {
    const auto* entry = FindBy(Library().LibraryTagSkills, &UserLibraryTagSkill::TagSkillId, tag->TagId);
    cell.SetAchievement(entry ? tag->TagName : "", entry && entry->IsNew);
    cell.SetFocus(tag->TagId == _chosen);
    cell.OnClick([this, tag] {
      OnClickThumbnail(tag);
      list.Refill();
    });
  });
}

void LibTagSkill::OnClickThumbnail(const TagModel* tag) {
  _chosen = tag->TagId;
  const bool isOwned = FindBy(Library().LibraryTagSkills, &UserLibraryTagSkill::TagSkillId, _chosen);
  title.SetAchievement(isOwned ? tag->TagName : "", false);
  effect.Set(isOwned ? tag->TagDescription : "クエストで発動すると、\nここに記されます");
  trigger.Set(GetTriggerCondition(*tag));
  maskText.Show(!isOwned);
  cardsButton.Show(isOwned);
}
