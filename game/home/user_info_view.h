// The player's panel: leader, title, name, level and grades.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"

class UserInfoView : public Node {
  PARTS(Image, leaderIcon, leagueAIcon, leagueSIcon)
  PARTS(Text, userName, userLevel, userTitle, expRemain)
  PARTS(Gauge, expFill)

 public:
  void ShowPlayer();

 protected:
  void Created() override;
};
