// The shield of a rank of the leagues, with its stars. The layout gives its size; its shape is 104 to 132.
#pragma once
#include "engine/ui/image.h"
#include "game/master/pvp_rows.h"

class LeagueGradeIcon : public Image {
 public:
  void SetGrade(const LeagueRankModel& rank);
  void SetGrade(int score, MiscEnums::LeagueType league);  // the rank in which the score lies
};
