#include "game/pvp/show/start_match.h"

#include "game/battle/show/modes/in_game_pvp_controller.h"
#include "game/battle/show/modes/local_pvp_controller.h"
#include "game/core/scene_names.h"
#include "game/core/upward.h"

void StartMatch(PvpBattleStartModel match) {
  const bool isOnline = match.PvpBattleType == MiscEnums::PvpBattleType::Online;
  if (match.LeagueType != MiscEnums::LeagueType::None) match.Campaigns = CampaignsOf(match.LeagueType);
  PvpBattleStart.Set(std::move(match));
  InGameMode.Set(isOnline ? &BattleMode::Make<InGamePvpController> : &BattleMode::Make<LocalPvpController>);
  Go(SceneNames::InGame);
}
