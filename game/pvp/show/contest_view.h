// The base of the screens of a league and of the battleship: rankings, the team's leader, and the start of a match.
// Both run in rounds (seasons or events), and an open screen changes to the next round by itself.
#pragma once
#include "game/core/caller.h"
#include "game/gui/fighter_view.h"
#include "game/gui/scene_view.h"
#include "game/player/user_deck_model.h"
#include "game/pvp/show/league_ranking_list.h"
#include "game/pvp/show/pvp_matching_view.h"

class ContestView : public BaseSceneView {
 public:
  Task<> Initialize() override;
  bool BackScene() override;
  bool ShowsHeader() const override { return !matching.IsShown(); }

 protected:
  PARTS(Node, top)  // all but what covers it: the matching, and the choice of a team
  PARTS(FighterView, leader)
  PARTS(LeagueRankingListView, rankings)
  PARTS(OrbelButton, matchingButton)
  PARTS(PvpMatchingView, matching)

  virtual MiscEnums::LeagueType League() const = 0;  // None: the battleship
  virtual int RoundNow() const = 0;                  // 0: none runs, and the last one stays to be seen
  virtual Task<std::optional<PvpTopResponse>> RequestTop(int round, Caller by) = 0;
  virtual std::shared_ptr<UserDeckModel> Team() const = 0;
  virtual void ShowStanding() = 0;
  virtual Task<bool> FindOpponent() = 0;  // true once the match has begun
  virtual Task<> TellNews();              // what has happened since the player was here

  void FirstShown() override { Run(TellNews()); }
  void Shown() override { Run(Refresh()); }
  void ShowRecord() override;
  void ShowLeader(const char* motion);

  int _round = 0;  // that is shown
  PvpTopResponse _top;

 private:
  Task<> Load();
  void Take(const std::optional<PvpTopResponse>& top);
  Task<> Refresh();
  Task<> GoOn();
  Task<> Match();

  TaskSlot _next;
  std::optional<PvpGetBattleResultResponse> _left;  // a match that was left, until the player is told its result
};
