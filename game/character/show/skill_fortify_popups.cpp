#include "game/character/show/skill_fortify_popups.h"

#include <algorithm>

#include "game/card/skill_fortify_rules.h"
#include "game/character/fortify_materials.h"
#include "game/character/show/character_detail_panels.h"
#include "game/core/enum_texts.h"
#include "game/gui/popup_samples.h"
#include "game/master/group_rows.h"
#include "game/master/reward_rows.h"
#include "game/player/sample_data.h"

namespace {

// "体力+200", a line for each value that it changes.
std::string BonusText(const SkillBonusModel& bonus) {
  using enum CharacterEnums::AbilityType;
  const bool isAbsolute = bonus.AbilityType == UpAbsolute || bonus.AbilityType == DownAbsolute;
  const std::string value = isAbsolute ? std::to_string(bonus.Value) : Format("{0}%", bonus.Value / 1000);
  std::vector<std::string> lines;
  for (const ParameterGroupModel& row : ParameterGroupMap.Find(bonus.ParameterGroupId)) {
    lines.push_back(
        Format("{0}{1}{2}", GetTargetParameterName(row.Parameter), GetTargetNameFrom(bonus.AbilityType), value));
  }
  return Join(lines, "　");
}

}  // namespace

void SkillDetailPopup::Fill(UserCharacterPtr card, int number) {
  const auto skill = RaisedSkillOf(*card, number);
  if (!skill) return;
  skillName.Set(skill->Name);
  skillLevel.Set(Format("Lv.{0} / {1}", skill->Level, MaxSkillLevel));
  skillDescription.Set(skill->Description);
  effect.Set(skill->Effect);
  effect.Show(!skill->Effect.empty());
}

void SkillBonusPopup::Fill(UserCharacterPtr card) {
  const int skills = card->TotalSkillLevel();
  total.Set(Format("合計スキルLv.{0}/{1}", skills, card->TotalSkillMaxLevel()));
  std::vector<const SkillBonusModel*> bonuses;
  for (const SkillBonusModel& row : SkillBonusMap.Find(card->CharacterCardMaster().SkillBonusId)) {
    bonuses.push_back(&row);
  }
  list.Show(bonuses, [skills](SkillBonusListItem& item, const SkillBonusModel* row) {
    item.totalLevel.Set(Format("合計Lv:{0}", row->OpenLevel));
    item.bonus.Set(BonusText(*row));
    item.opened.Show(skills >= row->OpenLevel);
  });
}

// ---- materials

void SkillFortifyByCardPopup::Fill(UserCharacterPtr card, UserCharacters candidates, UserCharacters chosen) {
  _candidates = std::move(candidates);
  PartitionLimitBreakOverridenCondition(*card, _candidates);
  _chosen = std::move(chosen);
  warning.Show(_candidates.empty());
  okButton.Enable(!_candidates.empty());
  okButton.OnClick([this, card] {
    PartitionLimitBreakOverridenCondition(*card, _chosen);
    Reply(_chosen);
  });
  clearButton.Show(!_candidates.empty());
  clearButton.OnClick([this] {
    _chosen.clear();
    ShowChoice();
  });
  list.Show(_candidates, [this, card](MaskedCharacterIcon& icon, const UserCharacterPtr& one) {
    CardMarks marks = MarksForSkillFortify(*one, card.get());
    const auto at = std::ranges::find(_chosen, one);
    marks.IsSelected = at != _chosen.end();
    marks.Number = marks.IsSelected ? int(at - _chosen.begin()) + 1 : 0;
    if (marks.IsSelected) marks.Percentage.clear();
    marks.CanOverrideLimitBreak = card->CanYouOverrideLimitBreakPanelBy(*one);
    icon.SetCharacter(one, marks);
    icon.OnClick([this, one] { Tap(one); });
  });
}

// A card that the player has looked at may be locked by now.
void SkillFortifyByCardPopup::ShowRecord() {
  std::erase_if(_chosen, [](const auto& card) { return !CanBeMaterial(*card); });
  ShowChoice();
}

void SkillFortifyByCardPopup::Tap(const UserCharacterPtr& card) {
  const auto at = std::ranges::find(_chosen, card);
  if (at != _chosen.end())
    _chosen.erase(at);
  else if (_chosen.size() < MostFortifyMaterials && CanBeMaterial(*card))
    _chosen.push_back(card);
  ShowChoice();
}

void SkillFortifyByCardPopup::ShowChoice() {
  count.Set(Format("{0} / {1}", _chosen.size(), MostFortifyMaterials));
  list.Refill();
}

void SkillFortifyByCardConfirmPopup::Fill(UserCharacterPtr card, UserCharacters materials) {
  _materials = materials;
  cost.Set(DefineCostPerFortify(materials));
  const int inRow = std::clamp(int(materials.size()), 1, 5);  // fewer than five are centred
  list.Set("columns", std::to_string(inRow));
  list.Set("size", Format("{0} 176", 18 + 158 * inRow));
  list.Show(std::move(materials), [card](MaskedCharacterIcon& icon, const UserCharacterPtr& one) {
    CardMarks marks = MarksForSkillFortify(*one, card.get());
    marks.IsGrey = false;
    icon.SetCharacter(one, marks);
  });
  okButton.OnClick([this] { Reply(true); });
}

void SkillFortifyByCardConfirmPopup::ShowRecord() {
  if (!std::ranges::all_of(_materials, [](const auto& card) { return CanBeMaterial(*card); })) Close();
}

void SkillFortifyByItemPopup::Fill(UserCharacterPtr card, int itemId, int count) {
  icon.Fill({ContentType::Item, itemId});
  countText.Set(Markup("<size=65%>×</size>{0}", count));
  cost.Set(DefineCostPerFortify(card->Rarity(), count));
  okButton.OnClick([this] { Reply(true); });
}

extern constexpr PopupSamples SkillFortifySamples = {
    {"SkillDetailPopup", [](PopupManager& by) { by.Run(by.Open<SkillDetailPopup>(FirstCard(), 1)); }, true},
    {"SkillBonusPopup", [](PopupManager& by) { by.Run(by.Open<SkillBonusPopup>(FirstCard())); }, true},
    {"SkillFortifyByItemPopup",
     [](PopupManager& by) { by.Run(by.Open<SkillFortifyByItemPopup>(FirstCard(), 6002, 3)); }, true}};
