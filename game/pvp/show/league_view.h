// A league: the player's rank, and how long the season runs.
#pragma once
#include "engine/ui/gauge.h"
#include "game/gui/menu_button.h"
#include "game/pvp/league_screen.h"
#include "game/pvp/show/contest_view.h"
#include "game/pvp/show/league_popups.h"

class LeagueView : public ContestView {
  PARTS(LeagueGradeIcon, grade, afterReset)
  PARTS(Text, leagueName, score, toPromotion, stay, seasonClose)
  PARTS(Image, stayMark)
  PARTS(Gauge, gauge)
  PARTS(LeagueRecordView, record)
  PARTS(MenuButton, exchangeButton, missionButton, rewardsButton, rankingButton, helpButton, campaignButton)
  PARTS(OrbelButton, formationButton)

 public:
  Task<> Initialize() override;
  TutorialEnums::FunctionType Explains() const override;

 protected:
  MiscEnums::LeagueType League() const override { return _league; }
  int RoundNow() const override;
  Task<std::optional<PvpTopResponse>> RequestTop(int season, Caller by) override;
  std::shared_ptr<UserDeckModel> Team() const override;
  void ShowStanding() override;
  Task<bool> FindOpponent() override;
  Task<> TellNews() override;

 private:
  bool IsS() const { return _league == MiscEnums::LeagueType::SLeague; }
  void ShowClose();
  Task<> TellSeason();
  Task<> ShowPreviousSeason();
  void Form();

  MiscEnums::LeagueType _league = MiscEnums::LeagueType::ALeague;
  int _lastScore = -1;  // at the end of the last season, until the player is told; below 0: there is nothing to tell
};
