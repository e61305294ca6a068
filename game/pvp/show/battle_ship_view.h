// The battleship event: its terms, the player's points, and the choice of the team.
#pragma once
#include "engine/ui/gauge.h"
#include "game/deck/show/team_pages_view.h"
#include "game/gui/menu_button.h"
#include "game/gui/page_dots.h"
#include "game/pvp/show/contest_view.h"
#include "game/pvp/show/league_popups.h"

// The choice of the team for the battleship.
class BattleShipFormationView : public TeamPagesView {
  PARTS(OrbelButton, updateButton, formationButton)
  PARTS(PageDots, dots)

 public:
  Task<> Initialize() override;
  Signal<> OnUpdateDeck;

 protected:
  void ShowPage(DeckView& page, int deckId) override;
  void ShowTeam() override;

 private:
  Task<> Update();
};

class BattleShipView : public ContestView {
  PARTS(Text, currentTerm, terms, noLaterTerm, score, untilReward, deckName)
  PARTS(Gauge, gauge)
  PARTS(LeagueRecordView, record)
  PARTS(MenuButton, rewardsButton, ruleButton)
  PARTS(OrbelButton, formationButton)
  PARTS(BattleShipFormationView, formation)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  std::string Title() const override { return formation.IsShown() ? "チーム選択" : ""; }

 protected:
  MiscEnums::LeagueType League() const override { return MiscEnums::LeagueType::None; }
  int RoundNow() const override;
  Task<std::optional<PvpTopResponse>> RequestTop(int battleShipId, Caller by) override;
  std::shared_ptr<UserDeckModel> Team() const override;
  void ShowStanding() override;
  Task<bool> FindOpponent() override;

 private:
  void ShowTerms();
  void ShowFormation(bool on);
};
