// The choice of fighters before a match, in the order in which they fight.
#pragma once
#include "engine/ui/toggle.h"
#include "game/deck/formation_selection.h"
#include "game/deck/show/formation_character_view.h"
#include "game/gui/orbel_button.h"
#include "game/pvp/pvp_participants.h"

class PvpFormationView : public Node {
  PARTS(DeckView, team)
  PARTS(Text, adviceUpper, adviceBelow)
  PARTS(OrbelButton, readyButton, passiveEffectsButton, characterInfoSwitchButton)
  OPTIONAL_PARTS(Node, time, opponentTeam)
  OPTIONAL_PARTS(Many<CharacterIcon>, opponents)

 public:
  using Codes = std::vector<std::string>;
  // Returns the chosen cards once the player is ready. The values shown include the effects of the league's event.
  // `covers` is called when this view hides what lies behind it.
  Task<Codes> Choose(PvpParticipants participants, MiscEnums::LeagueType league, std::function<void()> covers = [] {});
  void ForceSelect();  // when the time is up: the first cards of the team fill the free places
  void ShowOpponent(const PvpParticipants& opponent);
  OPTIONAL_PARTS(Text, formationRemainTimeText)
  OPTIONAL_PARTS(OrbelButton, leaveButton)  // in exhibition matches

 protected:
  void Created() override;
  void Require(int count);  // clears the choice

 private:
  using Card = FormationSelection::Card;
  Task<> Appear(std::function<void()> covers);
  void Tap(Card card);
  void ShowTeam();
  void OnClickReady();
  Task<> ShowPassiveEffects();
  std::vector<UpdatedCharacterStatusContext> Effects(bool isOutGame) const;

  PvpParticipants _participants;
  MiscEnums::LeagueType _league = {};
  FormationSelection _selection;
  int _required = 3;
  bool _showsLinks = false;
  Signal<> _ready;
};

// For a match against the computer: one fighter or three.
class ExhibitionFormationView : public PvpFormationView {
  PARTS(Choice, count)

 public:
  bool Is1vs1() const { return count.Index == 0; }

 protected:
  void Created() override;
  void Shown() override { Require(Is1vs1() ? 1 : 3); }
};
