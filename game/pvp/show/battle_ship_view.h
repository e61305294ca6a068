// The battleship event: when there are opponents, how the race stands, which team sails, and the way into a match.
#pragma once
#include "engine/ui/gauge.h"
#include "game/deck/show/team_pages_view.h"
#include "game/gui/menu_button.h"
#include "game/gui/page_dots.h"
#include "game/pvp/show/league_popups.h"
#include "game/pvp/show/pvp_matching_view.h"

// The choice of the team that sails.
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

class BattleShipView : public BaseSceneView {
  PARTS(Node, top)
  PARTS(FighterView, leader)
  PARTS(Text, currentTerm, terms, noLaterTerm, score, untilReward, deckName)
  PARTS(Gauge, gauge)
  PARTS(LeagueRecordView, record)
  PARTS(LeagueRankingListView, rankings)
  PARTS(MenuButton, rewardsButton, ruleButton)
  PARTS(OrbelButton, formationButton, matchingButton)
  PARTS(BattleShipFormationView, formation)
  PARTS(PvpMatchingView, matching)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  bool ShowsHeader() const override { return !matching.IsShown(); }
  std::string Title() const override { return formation.IsShown() ? "チーム選択" : ""; }

 protected:
  void FirstShown() override;
  void Shown() override;
  void ShowRecord() override;

 private:
  Task<> Load();
  void Take(const std::optional<PvpTopResponse>& top);
  Task<> Refresh();
  Task<> TellLeft();
  Task<> LookAgain();
  void ShowTerms();
  void ShowFormation(bool on);
  Task<> Match();

  TaskSlot _looking;
  int _battleShipId = 0;
  PvpTopResponse _top;
  std::optional<bool> _hasWonLeft;  // a match that was left and is counted now, until the player is told
};
