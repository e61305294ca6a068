#include "game/character/show/strength_view.h"

#include <algorithm>

#include "game/core/scene_names.h"
#include "game/core/upward.h"
#include "game/guild/guild_manager.h"
#include "game/player/user_manager.h"

namespace {

bool HasTwin(const UserCharacterModel& card) {
  return std::ranges::count(PlayersCards(), card.CharacterCardId, &UserCharacterModel::CharacterCardId) > 1;
}

}  // namespace

Task<> CharacterStrengthView::Initialize() {
  tab.SetTexts({"KALTOR突破", "スキル強化"});
  const CardToGrow& given = Given(SceneNames::CharacterStrength);
  _among = given.Among;
  tab.Index = given.Breaks ? 0 : 1;
  tab.Index.Listen(this, [this](int index) {
    limitBreakView.Show(index == 0);
    limitBreakStatus.Show(index == 0);
    skillFortifyPanelView.Show(index == 1);
    skillStatus.Show(index == 1);
    if (IsVisible()) UpdateHeader();
    ShowRow();
  });
  for (int i = 0; i < tab.Count(); ++i) {
    tab.Option(i).Clicked.Listen(this, [this, i] {
      _seenTabs.insert(i);
      ShowBadges();
    });
  }
  left.OnClick([this] { cards.Turn(-1); });
  right.OnClick([this] { cards.Turn(1); });
  cards.Turned.Listen(this, [this](int index) { Show(index); });
  co_return;
}

// Guild members may have won on a sheet of the card meanwhile.
void CharacterStrengthView::Shown() {
  auto& guilds = App::Get<GuildManager>();
  guilds.Run(guilds.FollowOwnCall());
}

TutorialEnums::FunctionType CharacterStrengthView::Explains() const {
  return tab.Index == 0 ? TutorialEnums::FunctionType::LimitBreak : TutorialEnums::FunctionType::SkillFortify;
}

// Materials that were used up leave the list.
void CharacterStrengthView::ShowRecord() {
  const UserModel& user = App::Get<UserManager>().GetUser();
  _cards.clear();
  for (const auto& card : _among.empty() ? PlayersCards() : _among) {
    if (const auto now = user.GetCharacter(card->ObjectCd)) _cards.push_back(now);
  }
  const std::string selected = Given(SceneNames::CharacterStrength).Card;
  auto found = std::ranges::find(_cards, selected, &UserCharacterModel::ObjectCd);
  if (found == _cards.end()) {
    const auto card = user.GetCharacter(selected);
    found = card ? _cards.insert(_cards.begin(), card) : _cards.begin();
  }
  if (_cards.empty()) return;
  Show(int(found - _cards.begin()));
  ShowRow();
}

void CharacterStrengthView::Show(int index) {
  const UserCharacterPtr now = _cards[std::size_t(index)];
  if (std::exchange(Given(SceneNames::CharacterStrength).Card, now->ObjectCd) != now->ObjectCd) _seenTabs.clear();
  _index = index;
  limitBreakView.UpdateView(now);
  limitBreakStatus.SetCharacter(*now);
  skillFortifyPanelView.UpdateView(now, PlayersCards());
  skillStatus.SetCharacter(now);
  ShowArrows();
  ShowBadges();
}

void CharacterStrengthView::ShowRow() {
  if (_cards.empty()) return;
  cards.SetCards(_cards, _index, tab.Index == 1);
  ShowArrows();
}

void CharacterStrengthView::ShowArrows() {
  left.Show(cards.CanTurn(-1));
  right.Show(cards.CanTurn(1));
}

// A tab that was looked at loses its badge, unless the card has a reason for each tab.
void CharacterStrengthView::ShowBadges() {
  const UserCharacterModel& card = *_cards[std::size_t(_index)];
  const bool canBreak = card.CanLimitBreakPerformable(), hasTwin = HasTwin(card);
  const auto isNews = [&](int index) { return (canBreak && hasTwin) || !_seenTabs.contains(index); };
  tabBadges[0].Show(canBreak && isNews(0));
  tabBadges[1].Show(hasTwin && !card.IsSkillLevelsMax() && isNews(1));
}
