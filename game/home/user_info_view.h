// The player's panel: leader, title, name, level and grades. A tap leads to the profile.
#pragma once
#include "engine/ui/gauge.h"
#include "engine/ui/image.h"
#include "engine/ui/text.h"
#include "game/gui/orbel_button.h"

class UserInfoView : public Node {
  PARTS(Image, leaderIcon, leagueAIcon, leagueSIcon)
  PARTS(Text, userName, userLevel, userTitle, expRemain)
  PARTS(Gauge, expFill)
  PARTS(OrbelButton, profileButton)

 public:
  void ShowPlayer();

 protected:
  void Created() override;
};
