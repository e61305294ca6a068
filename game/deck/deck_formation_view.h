// All teams of the player, a page each. What the player changes is saved when the screen is left.
#pragma once
#include "engine/ui/list.h"
#include "game/deck/deck_manager.h"
#include "game/deck/formation_character_view.h"
#include "game/gui/bar_button.h"
#include "game/gui/scene_view.h"
#include "game/home/count_badge.h"

class DeckFormationView : public BaseSceneView {
  PARTS(List, pages)
  PARTS(Text, deckNameLabel, totalPower)
  PARTS(Many<Image>, dots)
  PARTS(BarButton, deckNameButton, aleagueButton, sleagueButton)
  PARTS(OrbelButton, tagButton, displaySwitchButton, resetButton, bulkChangeButton, autoFormationButton)
  PARTS(Button, arrowLButton, arrowRButton)
  PARTS(CountBadge, tagCount)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void FirstShown() override { Run(OpenPage()); }
  void Shown() override { Run(OpenPage()); }

 private:
  Task<> OpenPage();
  void TurnTo(int page, float seconds);
  void Turned();
  void ShowPage(DeckView& page, int deckId);
  void ShowTeam();  // what is told above and below of the team in view
  int DeckId() const;
  UserDeckModel& Deck() const;

  Task<> Rename();
  Task<> Reset();
  Task<> AutoFormation();
  Task<> ChangeLeague(MiscEnums::LeagueType league);
  // What a card would change, or nobody in its place.
  using Plan = std::function<LineupChange(const Lineup&, Lineup::Card)>;
  Task<> Choose(CharacterEnums::Modes mode, std::size_t place, int link);
  Task<> ChangeAll();
  Task<> Confirm(int deckId, Lineup chosen);

  int _page = -1;  // none yet
  bool _showsLinks = false;
};
