// Windows of the leagues: a player's record, the last season's ranking and its result for the player, and rewards.
#pragma once
#include "game/gui/popup_manager.h"
#include "game/player/pvp_records.h"
#include "game/pvp/show/league_ranking_list.h"

class LeagueDetailPopup : public PopupWindowBase {
  PARTS(Text, title, results, bestStreak)
  PARTS(LeagueGradeIcon, grade, bestGrade)

 public:
  void Fill(UserLeagueModel record);
};

// A player's place, wins, streak and win ratio.
class LeagueRecordView : public Node {
  PARTS(Text, ranking, placeUnit, wins, perfectWins, bestStreak, winRatio)

 public:
  void Fill(const UserLeagueModel& record, std::string place, int decimals = 2);  // `decimals`: of the ratio
};

class LeagueRankingPopup : public PopupWindowBase {
  PARTS(LeagueGradeIcon, grade)
  PARTS(Text, league, score)
  PARTS(LeagueRecordView, record)
  PARTS(LeagueRankingListView, rankings)

 public:
  void Fill(PvpPreviousSeasonResponse season, MiscEnums::LeagueType of);
};

class LeagueSeasonResultPopup : public PopupWindowBase {
  PARTS(LeagueGradeIcon, prevGrade, currentGrade)
  PARTS(Text, prevScore, currentScore)

 public:
  void Fill(int before, int now, MiscEnums::LeagueType league);
};

class LeagueRewardPopup : public PopupWindowBase {
  PARTS(Tabs, tabs)
  PARTS(List, list)
  PARTS(Text, note)

 public:
  void Fill(std::vector<LeagueRewardTable> tables);

 private:
  void ShowTable(int table);
  std::vector<LeagueRewardTable> _tables;
};

// The place in a battleship event that has ended.
class BattleShipResultRankPopup : public PopupWindowBase {
  PARTS(Text, place, rewards)

 public:
  void Fill(int ranking);
};
