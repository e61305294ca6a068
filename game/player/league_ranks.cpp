#include "game/player/league_ranks.h"

#include <limits>

#include "game/core/collections.h"
#include "game/master/queries.h"

using MiscEnums::LeagueType;

const LeagueRankModel& GetLeagueRankBy(LeagueType league, int score) {
  const auto ranks = LeagueRankMap.OrFirst(league);
  const LeagueRankModel* highest = &BlankRow<LeagueRankModel>();
  int start = 0;
  for (const LeagueRankModel& rank : ranks) {
    highest = &rank;
    if (score >= start && score < start + rank.ThresholdPoint) break;
    start += rank.ThresholdPoint;
  }
  return *highest;
}

const LeagueRankModel* GetLeagueRankBy(int leagueRankId) {
  return FindBy(LeagueRankMap, &LeagueRankModel::LeagueRankId, leagueRankId);
}

int GetTotalScore(LeagueType league, int score) { return TotalScoreOf(GetLeagueRankBy(league, score)); }

int GetScoreOfName(LeagueType league, int score) {
  const LeagueRankModel& rank = GetLeagueRankBy(league, score);
  const LeagueRankModel* first = FindBy(LeagueRankMap.Find(league), &LeagueRankModel::RankName, rank.RankName);
  return TotalScoreOf(first ? *first : rank);
}

int GetScoreToNextRank(LeagueType league, int score) {
  const LeagueRankModel& rank = GetLeagueRankBy(league, score);
  return TotalScoreOf(rank) + rank.ThresholdPoint - score;
}

bool IsHighestRank(LeagueType league, int score) {
  return &GetLeagueRankBy(league, score) == &GetLeagueRankBy(league, std::numeric_limits<int>::max());
}

float GetShareOfRank(LeagueType league, int score) {
  const int width = GetLeagueRankBy(league, score).ThresholdPoint;
  if (width < 1 || IsHighestRank(league, score)) return 1;
  return float(score - GetTotalScore(league, score)) / float(width);
}

const UserLeagueModel* FindRecord(const LeagueRecords& records, LeagueType league) {
  return records ? FindBy(*records, &UserLeagueModel::LeagueType, league) : nullptr;
}

bool HasReached(const LeagueRecords& records, const LeagueRankModel& rank) {
  const UserLeagueModel* record = FindRecord(records, rank.LeagueType);
  return record && record->TotalMaxScore >= TotalScoreOf(rank);
}
