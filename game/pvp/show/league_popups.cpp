#include "game/pvp/show/league_popups.h"

#include <cctype>

#include "engine/base/format.h"
#include "game/core/display_texts.h"
#include "game/gui/popup_samples.h"
#include "game/player/league_ranks.h"
#include "game/pvp/battle_ship_manager.h"
#include "game/pvp/league_rules.h"

using MiscEnums::LeagueType;

void LeagueDetailPopup::Fill(UserLeagueModel record) {
  title.Set(record.LeagueType == LeagueType::SLeague ? "Sリーグの戦績" : "Aリーグの戦績");
  grade.SetGrade(record.Score, record.LeagueType);
  bestGrade.SetGrade(record.TotalMaxScore, record.LeagueType);
  results.Set(Format("{0}勝  {1}敗", record.WinCount, record.LoseCount));
  bestStreak.Set(Format("{0}勝", record.MaxConsecutiveWinCount));
}

void LeagueRecordView::Fill(const UserLeagueModel& record, std::string place, int decimals) {
  const int battles = record.WinCount + record.LoseCount;
  placeUnit.Show(std::isdigit(static_cast<unsigned char>(place.front())));
  ranking.Set(std::move(place));
  wins.Set(std::to_string(record.WinCount));
  perfectWins.Set(std::to_string(record.PerfectWinCount));
  bestStreak.Set(std::to_string(record.MaxConsecutiveWinCount));
  winRatio.Set(
      Format(decimals == 1 ? "{0:F1}" : "{0:F2}", battles > 0 ? float(record.WinCount) * 100 / float(battles) : 0.0f));
}

void LeagueRankingPopup::Fill(PvpPreviousSeasonResponse season, LeagueType of) {
  const UserLeagueModel own = season.UserLeague.value_or(UserLeagueModel{.LeagueType = of});
  grade.SetGrade(own.Score, of);
  league.Set(GetLeagueRankBy(of, own.Score).RankName + "リーグ");
  score.Set(ToCurrencyString(own.Score));
  record.Fill(own, GetRankingText(season.UserOverallRank, of));
  rankings.SetRankings(season, of);
}

void LeagueSeasonResultPopup::Fill(int before, int now, LeagueType league) {
  prevScore.Set(ToCurrencyString(before));
  currentScore.Set(ToCurrencyString(now));
  prevGrade.SetGrade(before, league);
  currentGrade.SetGrade(now, league);
}

void BattleShipResultRankPopup::Fill(int ranking) {
  place.Set(std::to_string(ranking) + "位");
  rewards.Show(HasBattleShipReward(ranking));
}

void LeagueRewardPopup::Fill(std::vector<LeagueRewardTable> tables) {
  _tables = std::move(tables);
  std::vector<std::string> names;
  for (const LeagueRewardTable& table : _tables) names.push_back(table.Name);
  tabs.SetTexts(names);
  tabs.Index.Listen(this, [this](int table) { ShowTable(table); });
}

void LeagueRewardPopup::ShowTable(int table) {
  const LeagueRewardTable& shown = _tables.at(std::size_t(table));
  note.Set(shown.Note);
  list.List::Show(shown.Rewards, [](LeagueRewardListItem& row, const LeagueReward& reward) { row.SetReward(reward); });
}

extern constexpr PopupSamples LeagueSamples = {
    {"LeagueDetailPopup",
     [](PopupManager& by) {
       by.Run(by.Open<LeagueDetailPopup>(UserLeagueModel{.LeagueType = MiscEnums::LeagueType::ALeague,
                                                         .Score = 262,
                                                         .TotalMaxScore = 540,
                                                         .WinCount = 86,
                                                         .LoseCount = 41,
                                                         .MaxConsecutiveWinCount = 11}));
     },
     true},
    PlayerSample<LeagueSeasonResultPopup, 562, 547, MiscEnums::LeagueType::ALeague>,
    {"LeagueRewardPopup",
     [](PopupManager& by) { by.Run(by.Open<LeagueRewardPopup>(RewardsOf(MiscEnums::LeagueType::ALeague))); }, true},
    {"BattleShipRewards", [](PopupManager& by) { by.Run(by.Open<LeagueRewardPopup>(RewardsOfBattleShip(1))); }, true},
    Sample<BattleShipResultRankPopup, 12>};
