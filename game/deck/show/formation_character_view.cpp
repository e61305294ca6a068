#include "game/deck/show/formation_character_view.h"

#include "game/core/display_texts.h"
#include "game/master/picture_addresses.h"
#include "game/master/queries.h"
#include "game/master/rarity.h"
#include "game/player/user_manager.h"

namespace {
constexpr Color Plain = Color::Hex(0x2A2450), Raised = Color::Hex(0xD8432F);
}

void MemberButton::OnLongPress() { ShowCardDetail(App::Get<UserManager>().GetUser().GetCharacter(CharacterCd)); }

void FormationLinkView::SetLink(Lineup::Card card, int opensAt) {
  const bool isLocked = !card && opensAt > 0;
  locked.Show(isLocked);
  lockedLabel.Set(Format("Lv.{0}", opensAt));
  setButton.Show(!card);  // a locked place, too, can be tapped
  setButton.Set("face", isLocked ? "" : "deck/place");
  setButton.SetText(isLocked ? "" : "＋");
  icon.Show(card);
  chain.Show(card);
  if (!card) return;
  icon.SetCharacter(App::Get<UserManager>().GetUser().GetCharacter(card->ObjectCd));
  icon.SetCharacter(0, CharacterEnums::Rarity::None);  // only the face
}

void CardValuesView::ShowValues(const CharacterStatusContext& before, const CharacterStatusContext& after,
                                const char* sign) {
  const auto show = [&](Text& text, int CharacterStatusContext::* value) {
    text.Set(sign + ToCurrencyString(after.*value));
    text.SetColor(after.*value > before.*value ? Raised : Plain);
  };
  show(totalPower, &CharacterStatusContext::TotalPower);
  show(hp, &CharacterStatusContext::Hp);
  show(attack, &CharacterStatusContext::Atk);
  show(defense, &CharacterStatusContext::Def);
  up.Show(after.TotalPower > before.TotalPower);
}

void FormationCharacterView::SetMember(std::size_t index, const Lineup::Place& place, int unlockedLinks) {
  _place = place;
  const Lineup::Card card = place.Member;
  number.Show();
  number.Set(std::to_string(index + 1));
  leader.Show(index == 0 && card);
  support.Show(card && card->Style() == CharacterEnums::Style::Support);
  selectButton.CharacterCd = card ? card->ObjectCd : "";
  selectButton.SetText(card ? "" : "＋");
  selectButton.Set("size", card ? "234 524" : "234 316");  // with the plate, which an empty place lacks
  doll.Show(card);
  plate.Show(card);
  info.Show(card);
  for (std::size_t link = 0; link < links.size(); ++link) {
    const int position = LinkNumber(index, link);
    links[link].Show(card);
    _opensAt[link] = position > unlockedLinks ? GetUnlockedDeckLinkLevel(position) : 0;
    links[link].SetLink(place.Links[link], _opensAt[link]);
  }
  SetMask("");
  order.Hide();
  dropBonus.Hide();
  if (!card) {
    banner.Load("deck/free");
    return;
  }
  const int appearance = card->CharacterCardMaster().CharacterAppearanceId;
  banner.Load(Format("deck/banner/{0}/{1}", appearance, FactsOf(card->Rarity()).Name));
  plate.Load(Format("deck/plate/{0}", int(card->Attribute())));
  attribute.Load(AttributeAddress(card->Attribute()));
  if (std::exchange(_shown, appearance) != appearance) {
    doll.Load(appearance);
    doll.Play("wait");
  }
  characterName.Set(card->Name());
  level.Set(Markup("<size=70%>Lv.</size>{0}", card->Level));
  _before = _after = place.ComputeBaseCharacterStatus();
  ShowInfo();
}

void FormationCharacterView::SetEffects(const std::vector<UpdatedCharacterStatusContext>& effects) {
  const auto own = std::ranges::find(effects, _place.Member, &UpdatedCharacterStatusContext::Character);
  if (own == effects.end()) return;
  _before = own->Before, _after = own->After;
  ShowInfo();
}

void FormationCharacterView::SwitchDisplay(bool showsLinks) {
  _showsLinks = showsLinks;
  ShowInfo();
}

void FormationCharacterView::ShowInfo() {
  if (!_place.Member) return;
  heading.Set(_showsLinks ? "リンク" : "総合力");
  if (_showsLinks) {
    const CardStats stats = _place.LinkStats();
    const CharacterStatusContext added{
        .TotalPower = _place.GetDeckTotalPower() - _place.Member->GetViewDeckTotalPower(),
        .Hp = stats.Hp,
        .Atk = stats.Atk,
        .Def = stats.Def};
    ShowValues(added, added, "+");
  } else {
    ShowValues(_before, _after);
  }
  ShowSkills();
}

// The special attack comes first; then there is room for two abilities.
void FormationCharacterView::ShowSkills() {
  enum Dot { None, Active, Passive };
  std::vector<std::pair<std::string, Dot>> lines;
  if (_showsLinks) {
    lines.emplace_back("", None);  // the place of the special attack
    for (std::size_t link = 0; link < links.size(); ++link) {
      if (Lineup::Card card = _place.Links[link])
        lines.emplace_back(card->Name(), Passive);
      else
        lines.emplace_back(_opensAt[link] > 0 ? Format("プレイヤーLv.{0}で解放", _opensAt[link]) : "リンクできます",
                           None);
    }
  } else {
    const UserCharacterModel& card = *_place.Member;
    if (const auto attack = card.SpecialAttack()) lines.emplace_back(attack->Name(), Active);
    for (const auto& ability : {std::optional(card.Ability1()), std::optional(card.Ability2()), card.Ability3()}) {
      if (ability && !ability->Name().empty()) lines.emplace_back(ability->Name(), Passive);
    }
  }
  for (std::size_t i = 0; i < skills.size(); ++i) {
    const bool isShown = i < lines.size();
    skills[i].Show(isShown);
    skillDots[i].Show(isShown && lines[i].second != None);
    if (!isShown) continue;
    skills[i].Set(lines[i].first);
    if (lines[i].second != None) skillDots[i].Load(Format("deck/dot/{0}", int(lines[i].second)));
  }
}

void FormationCharacterView::SetMask(std::string reason) {
  mask.Show(!reason.empty());
  maskText.Set(std::move(reason));
}

void FormationCharacterView::SetDropBonus(int percent) {
  dropBonus.Set(Format("{0}%UP", percent));
  dropBonus.Show(percent > 0);
}

void FormationCharacterView::SetTurn(int turn) {
  number.Hide();
  order.Show(turn > 0);
  orderNumber.Set(std::to_string(turn));
}
