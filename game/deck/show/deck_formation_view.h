// All teams of the player, a page each.
#pragma once
#include "game/deck/show/team_pages_view.h"
#include "game/gui/bar_button.h"
#include "game/gui/count_badge.h"
#include "game/gui/page_dots.h"

class DeckFormationView : public TeamPagesView {
  PARTS(Text, totalPower)
  PARTS(PageDots, dots)
  PARTS(BarButton, deckNameButton, aleagueButton, sleagueButton)
  PARTS(OrbelButton, tagButton, resetButton, bulkChangeButton, autoFormationButton)
  PARTS(CountBadge, tagCount)

 public:
  Task<> Initialize() override;
  bool BackScene() override;

 protected:
  void ShowPage(DeckView& page, int deckId) override;
  void ShowTeam() override;
  void Hidden() override;

 private:
  int DeckId() const;

  Task<> Rename();
  Task<> Reset();
  Task<> AutoFormation();
  Task<> ChangeLeague(MiscEnums::LeagueType league);
  // What the team becomes with a card, or with null: without one.
  using Plan = std::function<LineupChange(const Lineup&, Lineup::Card)>;
  Task<> Choose(CharacterEnums::Modes mode, std::size_t place, int link);
  Task<> ChangeAll();
  Task<> Confirm(int deckId, Lineup chosen);
};
