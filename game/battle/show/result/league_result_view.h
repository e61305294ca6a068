// What a match of a league or battleship has brought: the score runs to its new value, and a new rank is celebrated.
#pragma once
#include "engine/ui/gauge.h"
#include "game/battle/show/result/in_game_result_view.h"
#include "game/core/constants.h"
#include "game/icons/league_grade_icon.h"
#include "game/pvp/pvp_result.h"

class LeagueResultView : public BaseSceneView {
  PARTS(Image, scene, ribbon)
  PARTS(Node, headline, league, campaign, confetti, rankChange, word, goldBox, guildPointResult)
  PARTS(FighterView, winner)
  PARTS(Many<FighterView>, dolls)
  PARTS(Text, result, scoreName, score, gain, scoreToNext, gold, guildPoint, change, rankName, noRewards, campaigns)
  PARTS(LeagueGradeIcon, leagueIcon, prevLeagueIcon, updatedLeagueIcon)
  PARTS(Gauge, gauge)
  PARTS(Many<ResultItem>, items)
  PARTS(Button, button)
  PARTS(OrbelButton, nextButton)

 public:
  Task<> Initialize() override;
  bool BackScene() override;
  void ConfirmScene() override { BackScene(); }
  std::string_view Music() const override { return _isWin ? BGM_WIN : BGM_LOSE; }

 protected:
  void FirstShown() override { Run(Play()); }

 private:
  void FillRewards(const Contents& rewards, const Campaigns& running);
  void ShowTeam(const PvpGetBattleResultResponse& match);
  void ShowScore(int shown);
  Task<> Play();
  Task<> PlayRewards();
  Task<> RankChange();

  MiscEnums::LeagueType _league = {};  // none: the battleship, which knows no ranks
  int _before = 0, _after = 0;
  bool _isWin = false;
  std::size_t _items = 0;
};
