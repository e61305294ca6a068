// The player's panel: leader, title, name, level and grades. A tap leads to the profile.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/gui/orbel_button.h"
#include "game/gui/record_view.h"
#include "game/icons/league_grade_icon.h"

class UserInfoView : public RecordView {
  PARTS(Image, leaderIcon)
  PARTS(LeagueGradeIcon, leagueAIcon, leagueSIcon)
  PARTS(Text, userName, userLevel, userTitle, expRemain)
  PARTS(Gauge, expFill)
  PARTS(OrbelButton, profileButton)

 protected:
  void Created() override;
  void ShowRecord() override;
};
