#include "game/pvp/show/start_match.h"

#include "game/battle/battle_screen.h"
#include "game/core/upward.h"

void StartMatch(PvpBattleStartModel match) {
  if (match.LeagueType != MiscEnums::LeagueType::None) match.Campaigns = CampaignsOf(match.LeagueType);
  Go(SceneNames::InGame({.Match = std::make_shared<PvpBattleStartModel>(std::move(match))}));
}
