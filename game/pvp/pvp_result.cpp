#include "game/pvp/pvp_result.h"

#include "game/core/upward.h"

SceneNames PvpScreenOf(const PvpBattleStartModel& match) {
  const SceneNames screen = match.PvpMode == MiscEnums::PvpMode::Exhibition ? SceneNames::Exhibition
                            : match.BattleShipId > 0                        ? SceneNames::BattleShip
                                                                            : SceneNames::League;
  return HasScreen(screen) ? screen : SceneNames::Mypage;
}

// The leagues have no results to show yet.
Task<> ShowPvpResult(PvpBattleStartModel match, std::vector<std::string>) {
  ReturnTo(PvpScreenOf(match));
  co_return;
}
