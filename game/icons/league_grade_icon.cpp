#include "game/icons/league_grade_icon.h"

#include "engine/base/format.h"
#include "game/player/league_ranks.h"

using MiscEnums::LeagueType;

void LeagueGradeIcon::SetGrade(const LeagueRankModel& rank) {
  Load(Format("league/grade/{0}/{1}/{2}", rank.LeagueType == LeagueType::SLeague ? "S" : "A", rank.RankName,
              rank.RankHierarchy));
}

void LeagueGradeIcon::SetGrade(int score, LeagueType league) { SetGrade(GetLeagueRankBy(league, score)); }
