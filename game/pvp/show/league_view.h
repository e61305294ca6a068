// A league: where the player stands, how long the season runs, who leads, and the way into a match.
#pragma once
#include "engine/ui/gauge.h"
#include "game/core/handover.h"
#include "game/gui/fighter_view.h"
#include "game/gui/menu_button.h"
#include "game/gui/scene_view.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/league_popups.h"
#include "game/pvp/show/pvp_matching_view.h"

class LeagueView : public BaseSceneView {
  PARTS(LeagueGradeIcon, grade, afterReset)
  PARTS(FighterView, leader)
  PARTS(Text, leagueName, score, toPromotion, stay, seasonClose)
  PARTS(Image, stayMark)
  PARTS(Gauge, gauge)
  PARTS(LeagueRecordView, record)
  PARTS(LeagueRankingListView, rankings)
  PARTS(MenuButton, exchangeButton, missionButton, rewardsButton, rankingButton, helpButton, campaignButton)
  PARTS(OrbelButton, formationButton, matchingButton)
  PARTS(Node, top)
  PARTS(PvpMatchingView, matching)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  bool ShowsHeader() const override { return !matching.IsShown(); }
  TutorialEnums::FunctionType Explains() const override;

 protected:
  void FirstShown() override;
  void Shown() override;
  void ShowRecord() override;

 private:
  bool IsS() const { return _league == MiscEnums::LeagueType::SLeague; }
  Task<> Load();
  void Take(const std::optional<PvpTopResponse>& top);
  Task<> Refresh();
  Task<> LookAgain();
  void ShowClose();
  Task<> TellNews();
  Task<> TellSeason();
  Task<> ShowPreviousSeason();
  void Form();
  Task<> Match();

  MiscEnums::LeagueType _league = MiscEnums::LeagueType::ALeague;
  PvpTopResponse _top;
  TaskSlot _looking;
  int _season = 0;                  // to which it belongs
  std::optional<bool> _hasWonLeft;  // a match that was left and is counted now, until the player is told
  int _lastSeason = -1;             // the score at its end, until the player is told; below 0: nothing is to be told
};
