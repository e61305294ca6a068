#include "game/pvp/show/pvp_formation_view.h"

#include "game/deck/show/passive_effect_popup.h"
#include "game/gui/loading.h"

void PvpFormationView::Created() {
  readyButton.OnClick([this] { OnClickReady(); });
  passiveEffectsButton.OnClick([this] { return ShowPassiveEffects(); });
  characterInfoSwitchButton.OnClick([this] {
    _showsLinks = !_showsLinks;
    characterInfoSwitchButton.Style(_showsLinks ? "selected" : "secondary");
    ShowTeam();
  });
}

Task<PvpFormationView::Codes> PvpFormationView::Choose(PvpParticipants participants, MiscEnums::LeagueType league,
                                                       std::function<void()> covers) {
  _participants = std::move(participants);
  _league = league;
  Require(_required);
  Run(Appear(std::move(covers)));
  co_await _ready.Next();
  Hide();
  Codes chosen;
  for (Card card : _selection.Chosen()) chosen.push_back(card->ObjectCd);
  co_return chosen;
}

Task<> PvpFormationView::Appear(std::function<void()> covers) {
  co_await ShowWhole(*this);
  covers();
}

void PvpFormationView::Require(int count) {
  _required = count;
  _selection = FormationSelection(count, _participants.Limits);
  ShowTeam();
}

void PvpFormationView::ShowOpponent(const PvpParticipants& opponent) {
  for (std::size_t i = 0; i < opponents.size(); ++i) {
    const bool isThere = i < opponent.OrganizableCharacters.size();
    opponents[i].Show(isThere);
    if (isThere) opponents[i].SetCharacter(opponent.OrganizableCharacters[i], false);
  }
}

std::vector<UpdatedCharacterStatusContext> PvpFormationView::Effects(bool isOutGame) const {
  const Lineup team = _participants.Team();
  Formation formation{.League = _league, .IsOutGame = isOutGame};
  for (Card card : _selection.Chosen()) formation.Characters.push_back(team.At(card));
  return ComputePassiveEffects(formation);
}

// Shows all effects that count in the fight.
Task<> PvpFormationView::ShowPassiveEffects() { co_await Open<PassiveEffectPopup>(Effects(false)); }

void PvpFormationView::ShowTeam() {
  const auto effects = Effects(true);
  const Lineup lineup = _participants.Team();
  for (std::size_t i = 0; i < team.characters.size(); ++i) {
    FormationCharacterView& member = team.characters[i];
    const bool isThere = i < _participants.Slots.size();
    member.Show(isThere);
    if (!isThere) continue;
    const Lineup::Place& place = lineup.Places[i];
    member.SetMember(i, place, 0);
    member.selectButton.SetText("");
    member.SwitchDisplay(_showsLinks);
    for (std::size_t link = 0; link < member.links.size(); ++link) member.links[link].Show(place.Links[link]);
    const bool isOrganizable = std::ranges::any_of(_participants.OrganizableCharacters,
                                                   [&](const auto& card) { return card.get() == place.Member; });
    member.OnChoose([this, card = isOrganizable ? place.Member : nullptr] { Tap(card); });
    if (!place.Member) continue;
    member.SetTurn(_selection.TurnOf(place.Member));
    const bool isSupport = place.Member->Style() == CharacterEnums::Style::Support;
    member.SetMask(isOrganizable ? "" : isSupport ? "サポートは\n選択対象外です" : "選択対象外です");
    member.SetEffects(effects);
  }
  const bool isReady = int(_selection.Chosen().size()) == _required;
  adviceUpper.Set(Markup(_selection.Advice()));
  const std::string wanted = _selection.LimitAdvice();
  adviceBelow.Show(!wanted.empty());
  adviceBelow.Set(Markup(wanted));
  readyButton.Enable(isReady);
}

void PvpFormationView::Tap(Card card) {
  if (!card) return;
  if (_selection.TurnOf(card) > 0)
    _selection.Remove(card);
  else if (int(_selection.Chosen().size()) < _required)
    _selection.Add(card);
  ShowTeam();
}

// The cards that were chosen already count, though the player was not ready.
void PvpFormationView::ForceSelect() {
  for (const auto& card : _participants.OrganizableCharacters) {
    if (int(_selection.Chosen().size()) < _required && _selection.TurnOf(card.get()) == 0) _selection.Add(card.get());
  }
  OnClickReady();
}

void PvpFormationView::OnClickReady() {
  if (int(_selection.Chosen().size()) == _required) _ready.Raise();
}

void ExhibitionFormationView::Created() {
  PvpFormationView::Created();
  count.SetTexts({"1対1", "3対3"});
  count.Index.Listen(this, [this](int) { Require(Is1vs1() ? 1 : 3); });
}
