#include "game/character/strength_view.h"

#include <algorithm>

#include "game/core/collections.h"
#include "game/core/upward.h"
#include "game/player/user_manager.h"

namespace {

bool HasTwin(const UserCharacterModel& card) {
  return std::ranges::count(PlayersCards(), card.CharacterCardId, &UserCharacterModel::CharacterCardId) > 1;
}

}  // namespace

Task<> CharacterStrengthView::Initialize() {
  tab.SetTexts({"KALTOR突破", "スキル強化"});
  tab.Index = FromLimitBreakBattle.Peek() || ToLimitBreak.Take().value_or(false) ? 0 : 1;
  tab.Index.Listen(this, [this](int index) {
    limitBreakView.Show(index == 0);
    limitBreakStatus.Show(index == 0);
    skillFortifyPanelView.Show(index == 1);
    skillStatus.Show(index == 1);
    if (IsVisible()) UpdateHeader();
  });
  left.OnClick([this] { Turn(-1); });
  right.OnClick([this] { Turn(1); });
  co_return;
}

TutorialEnums::FunctionType CharacterStrengthView::Explains() const {
  return tab.Index == 0 ? TutorialEnums::FunctionType::LimitBreak : TutorialEnums::FunctionType::SkillFortify;
}

// Materials that were used up leave the list.
void CharacterStrengthView::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  _cards.clear();
  for (const auto& card : FilteredCharacterList.Peek().value_or(PlayersCards())) {
    if (const auto now = user.GetCharacter(card->ObjectCd)) _cards.push_back(now);
  }
  const std::string selected = FromLimitBreakBattle.Take().value_or(CharacterListSelected.Peek().value_or(""));
  auto found = std::ranges::find(_cards, selected, &UserCharacterModel::ObjectCd);
  if (found == _cards.end()) {
    const auto card = user.GetCharacter(selected);
    found = card ? _cards.insert(_cards.begin(), card) : _cards.begin();
  }
  Show(int(found - _cards.begin()));
}

void CharacterStrengthView::Show(int index) {
  if (_cards.empty()) return;
  _index = index;
  CharacterListSelected.Set(_cards[std::size_t(index)]->ObjectCd);
  UpdateView();
}

void CharacterStrengthView::UpdateView() {
  const auto at = [this](int by) -> const UserCharacterModel& {
    return *_cards[std::size_t((_index + by + int(_cards.size())) % int(_cards.size()))];
  };
  const UserCharacterPtr now = _cards[std::size_t(_index)];
  card.SetCharacter(*now);
  for (Node* beside : std::initializer_list<Node*>{&previousCard, &nextCard, &left, &right}) {
    beside->Show(_cards.size() > 1);
  }
  previousCard.SetCharacter(at(-1));
  nextCard.SetCharacter(at(1));
  limitBreakView.UpdateView(now);
  limitBreakStatus.SetCharacter(*now);
  skillFortifyPanelView.UpdateView(now, PlayersCards());
  skillStatus.SetCharacter(now);
  tabBadges[0].Show(now->CanLimitBreakPerformable());
  tabBadges[1].Show(HasTwin(*now) && !now->IsSkillLevelsMax());
}
