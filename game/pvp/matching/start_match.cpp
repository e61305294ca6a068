#include "game/pvp/matching/start_match.h"

#include "game/battle/modes/in_game_pvp_controller.h"
#include "game/battle/modes/local_pvp_controller.h"
#include "game/core/upward.h"

void StartMatch(PvpBattleStartModel match) {
  const bool isOnline = match.PvpBattleType == MiscEnums::PvpBattleType::Online;
  if (match.LeagueType != MiscEnums::LeagueType::None) match.Campaigns = CampaignsOf(match.LeagueType);
  PvpBattleStart.Set(std::move(match));
  InGameMode.Set(isOnline ? &BattleMode::Make<InGamePvpController> : &BattleMode::Make<LocalPvpController>);
  Go(SceneNames::InGame);
}
