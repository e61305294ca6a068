#include "game/character/show/skill_fortify_panel.h"

#include <algorithm>

#include "game/assets/sound_manager.h"
#include "game/card/skill_fortify_rules.h"
#include "game/character/character_manager.h"
#include "game/character/fortify_materials.h"
#include "game/character/show/character_detail_panels.h"
#include "game/character/show/skill_fortify_popups.h"
#include "game/gui/dialogs.h"
#include "game/gui/loading.h"
#include "game/gui/ui_effect_manager.h"
#include "game/master/consts.h"
#include "game/master/rarity.h"
#include "game/master/reward_rows.h"

namespace {

constexpr Color Risen = Color::Hex(0xD8432F), Plainly = Color::Hex(0x2A2450);  // levels

int MissingLevels(const UserCharacterModel& card) { return card.TotalSkillMaxLevel() - card.TotalSkillLevel(); }

}  // namespace

// ---- the card's skills

void SkillIcon::SetSkill(UserCharacterPtr card, int number) {
  const bool isActive = number == 0 && card->SpecialAttack();
  const auto skill = RaisedSkillOf(*card, number);
  Show(skill.has_value());
  if (!skill) return;
  ring.Load(Format("ui/skill/{0}/{1}", isActive ? "active" : "passive", std::clamp(skill->Level, 0, MaxSkillLevel)));
  kind.Set(std::string(skill->Kind));
  kindBack.Tint(skill->Tone);
  skillName.Set(skill->Name);
  level.Set(Markup("<size=70%>Lv</size>{0} <size=70%>/ {1}</size>", skill->Level, MaxSkillLevel));
  if (std::exchange(_card, card) != card) _first = _level = skill->Level;
  if (std::exchange(_level, skill->Level) < skill->Level)
    Run(App::Get<UIEffectManager>().Play(UIEffects::SkillRisen, &ring));
  level.SetColor(_first < skill->Level ? Risen : Plainly);
  area.OnClick([card, number] { return Open<SkillDetailPopup>(card, number); });
}

void CurrentSkillStatusView::SetCharacter(UserCharacterPtr card) {
  skillAmount.Set(std::to_string(card->TotalSkillLevel()));
  skillMost.Set(Format("/ {0}", card->TotalSkillMaxLevel()));
  const bool hasFour = RaisedSkillOf(*card, 3).has_value();
  for (int i = 0; i < int(icons.size()); ++i) {
    icons[std::size_t(i)].Set("size", hasFour ? "108 180" : "146 180");
    icons[std::size_t(i)].SetSkill(card, i);
  }
  bonusButton.OnClick([card] { return Open<SkillBonusPopup>(card); });
}

// ---- raising them

void SkillFortifyPanelView::Created() {
  autoButton.OnClick([this] { ChooseRecommended(); });
  selectButton.OnClick([this] { return Select(); });
  cardFortifyButton.OnClick([this] { return FortifyByCard(); });
  minusButton.OnClick([this] { SetCount(_count - 1); });
  plusButton.OnClick([this] { SetCount(_count + 1); });
  itemFortifyButton.OnClick([this] { return FortifyByItem(); });
}

void SkillFortifyPanelView::UpdateView(UserCharacterPtr card, UserCharacters cards) {
  const bool isSame = card == _card;
  _card = std::move(card);
  autoBadge.Show(CanIBadgeForSkillFortify(*_card, cards));
  _candidates = std::move(cards);
  std::erase(_candidates, _card);
  autoButton.Enable(!FilterSkillFortifyCharacters(*_card, _candidates, true).empty());
  std::erase_if(_chosen, [&](const UserCharacterPtr& one) {
    return !isSame || !CanBeMaterial(*one) || std::ranges::find(_candidates, one) == _candidates.end();
  });
  Choose(_chosen);

  _itemId = FactsOf(_card->Rarity()).SkillFortifyItem;
  const ItemModel* item = ItemMap.Find(_itemId);
  itemName.Set(item ? item->ItemName : "");
  itemIcon.Fill({ContentType::Item, _itemId, int(Owned(_itemId))}, true);
  SetCount(isSame ? _count : 0);
}

void SkillFortifyPanelView::Choose(UserCharacters cards) {
  _chosen = std::move(cards);
  for (std::size_t i = 0; i < materials.size(); ++i) {
    materials[i].Show(i < _chosen.size());
    if (i >= _chosen.size()) continue;
    CardMarks marks = MarksOf(*_chosen[i]);
    marks.CanOverrideLimitBreak = _card->CanYouOverrideLimitBreakPanelBy(*_chosen[i]);
    materials[i].SetCharacter(_chosen[i], marks);
  }
  const bool canChoose = std::ranges::any_of(FilterSkillFortifyCharacters(*_card, _candidates, false),
                                             [](const auto& card) { return CanBeMaterial(*card); });
  initialText.Set(!_chosen.empty() ? "選択中のカードでスキルを強化することができます。"
                  : canChoose      ? "強化に使用するカードを選択してください。"
                                   : "強化可能なカードがありません。");
  cost.Set(DefineCostPerFortify(_chosen));
  expected.Show(!_chosen.empty());
  expectedLevel.Set(Markup("<size=60%>Lv </size>+{0}", ComputeExpectedSkillLevelUpBy(*_card, _chosen)));
  cardFortifyButton.Enable(!_chosen.empty());
  ShowButtons();
}

// Only one of the two buttons has the primary style.
void SkillFortifyPanelView::ShowButtons() {
  cardFortifyButton.Style(_chosen.empty() ? "secondary" : "primary");
  itemFortifyButton.Style(_count > 0 && _chosen.empty() ? "primary" : "secondary");
}

void SkillFortifyPanelView::ChooseRecommended() {
  UserCharacters best = FilterSkillFortifyCharacters(*_card, _candidates, true);
  if (best.size() > MostFortifyMaterials) best.resize(MostFortifyMaterials);
  Choose(std::move(best));
}

Task<> SkillFortifyPanelView::Select() {
  const auto all = FilterSkillFortifyCharacters(*_card, _candidates, false);
  const auto chosen = co_await Open<SkillFortifyByCardPopup>(_card, all, _chosen);
  if (chosen) Choose(*chosen);
}

Task<> SkillFortifyPanelView::FortifyByCard() {
  const UserCharacterPtr card = _card;
  const UserCharacters chosen = _chosen;
  if (Owned(ItemConst::MarkaId) < DefineCostPerFortifyCharacters(chosen)) {
    co_return co_await Tell("マーカ不足", "スキル強化するためのマーカが足りません。");
  }
  if (!co_await Open<SkillFortifyByCardConfirmPopup>(card, chosen)) co_return;
  std::vector<std::string> codes;
  for (const auto& one : chosen) codes.push_back(one->ObjectCd);
  const auto result = co_await Busy(App::Get<CharacterManager>().SkillFortifiedByCharacter(card->ObjectCd, codes));
  if (!result) co_return;
  auto& effects = App::Get<UIEffectManager>();
  for (CharacterIcon& material : materials) {
    if (material.IsShown()) Run(effects.Play(UIEffects::SkillPowerUpConsumption, &material));
  }
  if (result->IncreasedLevel != 0) {
    App::Get<SoundManager>().PlaySe(SeType::LEVEL);
    co_await effects.Play(UIEffects::SkillPowerUpSuccess, &expected);
    co_await Tell("スキル強化成功", CompleteMessage(*result), "確認");
  } else if (!card->IsSkillLevelsMax()) {
    co_await Tell("スキル強化失敗", "スキル強化に失敗しました。");
  }
  if (result->IsLimitBreakPanelUpdated == 1)
    co_await Tell("KALTOR突破", "KALTOR突破のクリア回数を引継ぎました。", "確認");
}

void SkillFortifyPanelView::SetCount(int count) {
  const int most = std::min(int(Owned(_itemId)), MissingLevels(*_card));
  _count = std::clamp(count, 0, std::max(most, 0));
  consumption.Set(std::to_string(_count));
  itemText.Set(_count > 0 ? Format("いずれかのスキルレベルが{0}アップ!", _count)
                          : Format("{0}のカードのスキルを上げる", FactsOf(_card->Rarity()).Name));
  goldToFortify.Set(DefineCostPerFortify(_card->Rarity(), _count));
  minusButton.Enable(_count > 0);
  plusButton.Enable(_count < most);
  itemFortifyButton.Enable(_count > 0);
  ShowButtons();
}

Task<> SkillFortifyPanelView::FortifyByItem() {
  const UserCharacterPtr card = _card;
  const int itemId = _itemId, count = _count;
  if (card->IsSkillLevelsMax()) {
    co_return co_await Tell("スキルレベルMAX", "スキルレベルがすでに最大値まで上がってます。");
  }
  if (!co_await Open<SkillFortifyByItemPopup>(card, itemId, count)) co_return;
  const auto result = co_await Busy(App::Get<CharacterManager>().SkillFortifiedByItem(card->ObjectCd, itemId, count));
  if (!result) co_return;
  SetCount(0);
  auto& effects = App::Get<UIEffectManager>();
  Run(effects.Play(UIEffects::SkillPowerUpConsumption, &itemIcon));
  App::Get<SoundManager>().PlaySe(SeType::LEVEL);
  co_await effects.Play(UIEffects::SkillPowerUpSuccess, &itemIcon);
  co_await Tell("スキル強化(アイテム)", CompleteMessage(*result));
}
